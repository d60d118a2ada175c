/*
 * Starts and drives the shell. Components register themselves by class; WhenStarted then fills the
 * static accessors from that dictionary, calls OnStart on the components and initialises the
 * services. Only after that does EachFrame update anything, components first, services second. A
 * separate log gathers in a static string until it is cleared, and can be written to a file.
 */
#include "app/GameEntry.h"

#include "app/CommandComponent.h"
#include "app/DataTableComponent.h"
#include "app/ProcedureComponent.h"
#include "app/ResourceComponent.h"
#include "app/ServerConfigComponent.h"
#include "app/TestComponent.h"
#include "app/UIAtlasComponent.h"
#include "app/UIComponent.h"
#include "core/ComponentBase.h"
#include "core/CoroutineComponent.h"
#include "core/SettingComponent.h"
#include "engine/content/Files.h"
#include "engine/platform/DateTime.h"
#include "input/SettingService.h"
#include "net/EventComponent.h"
#include "net/PlayerDetailStatisticsService.h"
#include "net/PlayerService.h"
#include "net/RelayService.h"
#include "online/ChatMessgeService.h"
#include "online/FriendService.h"
#include "online/ShopService.h"
#include "online/TeamService.h"
#include "run/DataCenterComponent.h"
#include "text/TalkDoerLiteManager.h"

CLASS(GameEntry, Component);
FRAME_ORDER(GameEntry, FrameOrder::Shell);
// Connects hooks declared by other classes to the shell, so that these reach it without naming
// GameEntry.
ANSWER(ComponentBase::Register, GameEntry::RegisterComponent);
ANSWER(CoroutineComponent::Instance, GameEntry::Coroutine);
ANSWER(DataCenterComponent::Instance, GameEntry::DataCenter);
ANSWER(EventComponent::Instance, GameEntry::Event);
ANSWER(SettingComponent::Instance, GameEntry::Setting);

// Whatever these setters store is replaced when InitComponents looks the components up.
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
    // The lookup adds an empty entry for a new class. The key is the object's actual class, so a
    // derived component isn't found under its base.
    Ref<ComponentBase>& registered = m_ComponentDict[&component->GetClass()];
    if (!registered) registered = component;
}

void GameEntry::WhenCreated() {
    gameObject()->KeepAcrossScenes();
    // Taken from the children directly, so that the data centre can be asked before WhenStarted
    // has run.
    s_dataCenter = gameObject()->GetComponentInChildren<DataCenterComponent>();
    m_SB.clear();
    lineCount = 0;
}

void GameEntry::WhenStarted() {
    // If a component is missing, m_isRunning stays false: no OnStart, no services and no updates,
    // though the object lives on.
    if (!InitComponents()) return;
    for (const auto& [type, component] : m_ComponentDict)
        if (component) component->OnStart();
    // After every OnStart, so the services meet components that have already started.
    InitServices();
    m_isRunning = true;
}

// Also sets the accessor to null when the component isn't registered.
template <class T>
bool GameEntry::Find(Ref<T>& component) {
    component = GetCoreComponent<T>();
    if (!component) ::Log::Error("The application can't start without a {0}", ClassInfoOf<T>.name);
    return component;
}

bool GameEntry::InitComponents() {
    // Stops at the first one missing: only that one is logged, and the accessors after it aren't
    // filled.
    return Find(s_ui) && Find(s_uiAtlas) && Find(s_event) && Find(s_serverConfig) && Find(s_dataCenter) &&
           Find(s_setting) && Find(s_dataTable) && Find(s_resource) && Find(s_coroutine) && Find(s_procedure) &&
           Find(s_command) && Find(s_test);
}

void GameEntry::InitServices() {
    SettingService::Instnace()->Init();
    FriendService::Instnace()->Init();
    TeamService::Instnace()->Init();
    ChatMessgeService::Instnace()->Init();
    PlayerDetailStatisticsService::Instnace()->Init();
    TalkDoerLiteManager::Instnace()->Init();
    ShopService::Instnace()->Init();
    RelayService::Instnace()->Init();
}

void GameEntry::EachFrame() {
    if (!m_isRunning) return;
    for (const auto& [type, component] : m_ComponentDict)
        if (component) component->OnUpdate(Time::DeltaTime(), Time::UnscaledDeltaTime());
    UpdateServices();
}

void GameEntry::UpdateServices() {
    TeamService::Instnace()->Update();
    PlayerDetailStatisticsService::Instnace()->Update(Time::DeltaTime());
    PlayerService::Instnace()->Update();
    RelayService::Instnace()->Update();
}

void GameEntry::WhenDestroyed() {
    TalkDoerLiteManager::Instnace()->Clear();
    // The dictionary is static and would otherwise keep its entries after this object is gone.
    m_ComponentDict.Clear();
}

// Counts calls, not lines: a text with a line break in it still adds one. Inside this class the
// name Log means this method, so the engine's log is written ::Log.
void GameEntry::Log(const std::string& text) {
    ++lineCount;
    m_SB += "==> " + text + "\n";
}

void GameEntry::ClearLogs() {
    m_SB.clear();
    lineCount = 0;
    ::Log::Message("[Log] LogSave已清空");
}

void GameEntry::WriteLogToFile() {
    if (m_SB.empty()) return ::Log::Message("[Log] 没有Log");
    m_SB = Format("count:{0}\n", lineCount) + m_SB;
    // The name is exact to the second, so two logs written within one second get the same path.
    std::string path = DateTime::Now().ToText("LogSaves/%y%m%d%H%M%S.txt");
    if (FileResult result = Files::Write(path, m_SB); !result)
        return ::Log::Warning("The log can't be written to {0}: {1}", path, result.Reason());
    ::Log::Message("[Log] LogSave已保存:{0}/{1}", Files::PersistentFolder(), path);
}

void GameEntry::GMLog(const std::string& text) { ::Log::Message("{0}", text); }
