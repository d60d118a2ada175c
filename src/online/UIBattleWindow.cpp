#include "online/UIBattleWindow.h"

CLASS(UIBattleWindow, UIWindowBase);

void UIBattleWindow::SetShowCallTeam(const std::string& str, int time) { NotBuiltYet(); }
bool UIBattleWindow::CallTeamIsShow() const { return NotBuiltYet(); }
void UIBattleWindow::CloseCallTeam() { NotBuiltYet(); }
void UIBattleWindow::SetShowBeCallTeam(const std::string& str, float time, std::function<void()> okAction,
                                       std::function<void()> noAction) {
    NotBuiltYet();
}
bool UIBattleWindow::BeCallTeamIsShow() const { return NotBuiltYet(); }
void UIBattleWindow::CloseBeCallTeam() { NotBuiltYet(); }
void UIBattleWindow::ShowTips(const std::string& str) { NotBuiltYet(); }
