#include "app/ModeCommands.h"

#include "app/BeInviteData.h"
#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/ProcedureJoinInvite.h"

void CmdEnterBeInvite::Execute() {
    Ref<BeInviteData> invitation = New<BeInviteData>(lobbyId, lobbyPassword, gameMode);
    GameEntry::Procedure()->ChangeToState<ProcedureJoinInvite>(invitation);
}

void CmdEnterSingleMode::Execute() { NotBuiltYet(); }
void CmdEnterDoubleMode::Execute() { NotBuiltYet(); }
void CmdEnterWeekMode::Execute() { NotBuiltYet(); }
