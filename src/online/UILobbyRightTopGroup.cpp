#include "online/UILobbyRightTopGroup.h"

CLASS(UILobbyRightTopGroup, UIElementBase);

void UILobbyRightTopGroup::OnOpen() { NotBuiltYet(); }
void UILobbyRightTopGroup::RefreshText() { NotBuiltYet(); }
