// A character of the tables as a figure, with its feet at (x, y).
#pragma once
#include "game/names.h"

namespace vadrin::toolkit {

/// The animal under a rider, drawn with his figure.
struct Mount {
    int x = 0, y = 0, sebId = 0, frame = 0;
    int chara = -1;  // none
};

/// What a figure may have beside its animation.
struct FigureStyle {
    int flag = 0;                 // HUMANFLAG_
    int headDir = -1, face = -1;  // -1: as in the animation
    int firstLayer = 0,
        lastLayer = -1;  // only some, for whoever draws something between them; -1: to the last
    Mount mount = {};
};

/// The character with an animation of resBody_.
void DrawHuman(Graphics& g, int x, int y, int sebId, int frame, int chara,
               const FigureStyle& style = {});
/// Armed, so many ticks into a motion; `drawn`: with the sword out of its sheath.
void DrawFigure(Graphics& g, int x, int y, const Character& chara, int ticks, int motion,
                bool drawn = false);
void DrawResident(Graphics& g, int x, int y, int seb, int frame, int id);

}  // namespace vadrin::toolkit
