// Records a play-through while it is saved. No application of ours makes one.
#pragma once

namespace tovan::orrin::io {

class SaveRecorderBase {
public:
    static SaveRecorderBase* GetInstance() { return nullptr; }
};

}  // namespace tovan::orrin::io
