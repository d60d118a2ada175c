#include "app/GameEntry.h"

#include "app/CommandComponent.h"
#include "app/ComponentBase.h"
#include "app/CoroutineComponent.h"
#include "app/DataCenterComponent.h"
#include "app/DataTableComponent.h"
#include "app/EventComponent.h"
#include "app/ProcedureComponent.h"
#include "app/ResourceComponent.h"
#include "app/ServerConfigComponent.h"
#include "app/SettingComponent.h"
#include "app/TestComponent.h"
#include "app/UIAtlasComponent.h"
#include "app/UIComponent.h"
#include "net/GameNetPortal.h"
#include "run/GameStatsManager.h"

CLASS(GameEntry, Component);

void GameEntry::SetUI(UIComponent* component) { s_ui = component; }
void GameEntry::SetUIAtlas(UIAtlasComponent* component) { s_uiAtlas = component; }
void GameEntry::SetEvent(EventComponent* component) { s_event = component; }
void GameEntry::SetServerConfig(ServerConfigComponent* component) { s_serverConfig = component; }
void GameEntry::SetDataCenter(DataCenterComponent* component) { s_dataCenter = component; }
void GameEntry::SetSetting(SettingComponent* component) { s_setting = component; }
void GameEntry::SetDataTable(DataTableComponent* component) { s_dataTable = component; }
void GameEntry::SetResource(ResourceComponent* component) { s_resource = component; }
void GameEntry::SetCoroutine(CoroutineComponent* component) { s_coroutine = component; }
void GameEntry::SetProcedure(ProcedureComponent* component) { s_procedure = component; }
void GameEntry::SetCommand(CommandComponent* component) { s_command = component; }
void GameEntry::SetTest(TestComponent* component) { s_test = component; }

void GameEntry::RegisterComponent(ComponentBase* component) {
    Ref<ComponentBase>& registered = m_ComponentDict[&component->GetClass()];
    if (!registered) registered = component;
}
bool GameEntry::IsMultiplayerMode() { return GameStatsManager::netMode == 2 || GameNetPortal::IsMultiplayerMode(); }
void GameEntry::Log(const std::string& text) { NotBuiltYet(); }
void GameEntry::ClearLogs() { NotBuiltYet(); }
void GameEntry::WriteLogToFile() { NotBuiltYet(); }
void GameEntry::GMLog(const std::string& text) { NotBuiltYet(); }
