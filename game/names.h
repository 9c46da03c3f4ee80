// Forward declarations for headers. The using directives below let every class of the game, and of the framework, go by
// its plain name. A new class that other folders use is added here.
#pragma once

#include <array>

#include "framework/core/java/array.h"
#include "framework/names.h"

namespace vadrin {
using namespace tovan::orrin;

// Numbers as tables and scripts hold them: 3,0,12 · 1,50&2,30 · 0,0&1,0@0,1
using Ints = Array<int32_t>;
using Ints2 = Array<Ints>;
using Ints3 = Array<Ints2>;
using Place = std::array<int, 2>;  // x, y: a point, or a cell
using Box = std::array<int, 4>;    // x, y, width, height

namespace main {  // game/state
class AppData;
class DelayEvent;
class Main;
class TableLine;
template <class Row>
class Table;
struct DataTables;
struct ResourceSets;
struct Screens;
struct Session;
}  // namespace main

namespace data {  // game/state: the rows of the tables
class BaseData;
class Character;
class ChipModel;
class EquipImageData;
class EventData;
class FlightData;
class ImperialData;
class ItemData;
class LordData;
class MotionData;
class MotionSetData;
class SkillData;
class StageData;
class StageObjectData;
class TerritoryData;
}  // namespace data

namespace cfg {  // game/state
class MyConfig;
}

namespace native {  // game/state
class AppPlugin;
}

namespace village {  // game/village
class Building;
class Human;
class Map;
class MapChip;
class MapEffects;
class RouteMap;
struct RouteNode;
class ZSortLists;
}  // namespace village

namespace toolkit {}  // namespace toolkit

namespace form {    // the screens
class FormManager;  // game/state
class MyFormBase;   // game/menus
class SubForm;      // game/menus
class BootForm;     // game/startup
class TitleForm;    // game/startup
class RankForm;     // game/menus
class SpForm;       // game/startup
class GameForm;     // game/screen
}  // namespace form

namespace surface {  // game/surface
class GameView;
class GamePad;
class SurfaceManager;
class GameScreen;
class TouchEffect;
class TouchEffectManager;
}  // namespace surface

namespace picture {  // game/screen/picture
class MapPicture;
struct Sight;
}  // namespace picture

namespace world {  // game/world
class WorldMap;
}

namespace battle {  // game/war
class ActionForm;
class Fighter;
}  // namespace battle

using namespace main;
using namespace data;
using namespace cfg;
using namespace native;
using namespace village;
using namespace toolkit;
using namespace form;
using namespace surface;
using namespace picture;
using namespace world;
using namespace battle;

}  // namespace vadrin
