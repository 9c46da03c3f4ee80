// A character of the tables as a figure, with its feet at (x, y).
#pragma once
#include "game/names.h"

namespace vadrin::toolkit {

/// The animal under a rider, drawn with his figure.
struct Mount {
    int x = 0, y = 0, sebId = 0, frame = 0;
    int chara = -1;  // none
};

/// The character with an animation of resBody_. `flag`: HUMANFLAG_; `headDir` and `face` -1: as in the
/// animation.
void DrawHuman(Graphics& g, int x, int y, int sebId, int frame, int chara, int flag = 0,
               int headDir = -1, int face = -1, const Mount& pet = {});
/// Only some layers of the frame, for whoever draws something between them.
void DrawHuman(Graphics& g, int x, int y, int sebId, int frame, int chara, int flag, int headDir,
               int face, int startLayer, int lastLayer, const Mount& pet = {});
void DrawResident(Graphics& g, int x, int y, int seb, int frame, int id);

}  // namespace vadrin::toolkit
