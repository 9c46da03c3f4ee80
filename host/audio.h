// Clips and the voices that play them.
#pragma once
#include "host/base.h"

namespace host {

struct Clip : Service {
    virtual int64_t length() const = 0;  // ms
};

struct Voice : Service {                                 // one thing that can sound
    virtual void clip(std::shared_ptr<const Clip>) = 0;  // null: none
    virtual void play() = 0;
    virtual void stop() = 0;
    virtual void rewind() = 0;
    virtual bool playing() const = 0;  // false by itself at the end of the clip
    virtual void set(float volume, float pitch, bool loop) = 0;
};

struct Audio : Service {
    virtual std::shared_ptr<const Clip> load(Str asset) = 0;  // null: missing or unreadable
    virtual std::unique_ptr<Voice> voice() = 0;
};

}  // namespace host
