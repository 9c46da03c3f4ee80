// The village screen before its village: it keeps its state and does nothing.
#include "game/screen/game_form.h"

#include "game/state/app_data.h"

namespace vadrin::form {

GameForm::GameForm() : MyFormBase(AppData::FORMID_GAME) {}
GameForm::~GameForm() = default;
bool GameForm::Init() { return MyFormBase::Init(); }
bool GameForm::Update() { return MyFormBase::Update(); }
void GameForm::Draw(Graphics& g) { MyFormBase::Draw(g); }
bool GameForm::Finish() { return MyFormBase::Finish(); }
bool GameForm::OnTouchEvent(TouchEvent&) { return true; }
std::string GameForm::ToString() const { return MyFormBase::ToString(); }
void GameForm::ChangeState(int state) { state_ = state; }
void GameForm::OpenTerritory(int) {}
void GameForm::StartCapture(Ptr<TerritoryData>) {}
void GameForm::StartCatch(Ptr<Human>) {}
void GameForm::StartCatch(Ptr<MapChip>) {}
bool GameForm::IsMapTouched() const { return false; }
bool GameForm::BuildMode(int) { return true; }
bool GameForm::DestructMode() { return true; }
bool GameForm::ReplaceMode(Ptr<MapChip>) { return true; }
void GameForm::AppearNewVillager(Character&, bool, bool) {}
void GameForm::ResetOffscreen() { Game().resetOffscreen_ = Game().resetOffscreenWorld_ = true; }
Ptr<MapChip> GameForm::GetCursorChip() const { return nullptr; }
GameForm::Place GameForm::GetCurCellLocation() const { return {-1, -1}; }

int Camera::ViewWidth() const { return AppData::WORLDVIEW_W; }
int Camera::ViewHeight() const { return AppData::WORLDVIEW_H; }
Camera::Place Camera::Cursor() const { return Center(); }
bool Tool::IsPermitted(int, int) const { return false; }
bool Tool::IsInArea(int, int) const { return false; }
std::vector<Ptr<MapChip>> Tool::GetBuildRoadList() const { return {}; }
void ScreenCommands::Add(Opcode, const Ints&) {}

}  // namespace vadrin::form
