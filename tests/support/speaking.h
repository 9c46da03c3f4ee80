// A language for the length of a block, as if the game had been started in it.
#pragma once
#include "framework/core/config.h"
#include "framework/text/language.h"
#include "framework/text/text_layout.h"

using namespace tovan::orrin;

/// The language as a fresh start of the program finds it, without any loaded text.
class Speaking {
public:
    explicit Speaking(int language) { Start(language); }
    ~Speaking() { Start(-1); }

private:
    static void Start(int language) {
        Config::LANGUAGE = language;
        Language::InitStaticFields();
        Language::Connect();
        TextLayout::ClearCache();
    }
};
