#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class CommandComponent;
class ComponentBase;
class CoroutineComponent;
class DataCenterComponent;
class DataTableComponent;
class EventComponent;
class ProcedureComponent;
class ResourceComponent;
class ServerConfigComponent;
class SettingComponent;
class TestComponent;
class UIAtlasComponent;
class UIComponent;

// The root of the application's shell. It lives from the first scene to the end, starts the components and the online
// services, and updates them before everything else.
class GameEntry : public Component {
public:
    // --- The components ---

    // Null until the shell starts; the data centre is there earlier.
    static UIComponent* UI() { return s_ui; }
    static UIAtlasComponent* UIAtlas() { return s_uiAtlas; }
    static EventComponent* Event() { return s_event; }
    static ServerConfigComponent* ServerConfig() { return s_serverConfig; }
    static DataCenterComponent* DataCenter() { return s_dataCenter; }
    static SettingComponent* Setting() { return s_setting; }
    static DataTableComponent* DataTable() { return s_dataTable; }
    static ResourceComponent* Resource() { return s_resource; }
    static CoroutineComponent* Coroutine() { return s_coroutine; }
    static ProcedureComponent* Procedure() { return s_procedure; }
    static CommandComponent* Command() { return s_command; }
    static TestComponent* Test() { return s_test; }

    static void SetUI(UIComponent* component);
    static void SetUIAtlas(UIAtlasComponent* component);
    static void SetEvent(EventComponent* component);
    static void SetServerConfig(ServerConfigComponent* component);
    static void SetDataCenter(DataCenterComponent* component);
    static void SetSetting(SettingComponent* component);
    static void SetDataTable(DataTableComponent* component);
    static void SetResource(ResourceComponent* component);
    static void SetCoroutine(CoroutineComponent* component);
    static void SetProcedure(ProcedureComponent* component);
    static void SetCommand(CommandComponent* component);
    static void SetTest(TestComponent* component);

    // The first component of a class stays; it is found by exactly this class.
    static void RegisterComponent(ComponentBase* component);
    template <class T>
    static T* GetCoreComponent() {
        const Ref<ComponentBase>* component = m_ComponentDict.Find(&ClassInfoOf<T>);
        return component ? static_cast<T*>(component->Get()) : nullptr;
    }

    // --- What this edition offers ---

    static constexpr bool IsCorvaneGM = false;  // the tools for testers
    static constexpr bool IsSDKTestEnvironment = false;
    static constexpr bool IsOpenNetMemoryMode = true;
    static constexpr bool IgnoreTutorial = false;
    static constexpr bool NoControlSetting = false;
    static constexpr bool NoWiki = false;

    // --- A log in memory, for debugging ---

    static void Log(const std::string& text);
    static void ClearLogs();
    static void WriteLogToFile();
    static void GMLog(const std::string& text);  // to the engine's

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    static bool InitComponents();
    template <class T>
    static bool Find(Ref<T>& component);
    static void InitServices();
    static void UpdateServices();

    bool m_isRunning = false;
    static inline Dictionary<const ClassInfo*, Ref<ComponentBase>> m_ComponentDict;
    static inline Ref<UIComponent> s_ui;
    static inline Ref<UIAtlasComponent> s_uiAtlas;
    static inline Ref<EventComponent> s_event;
    static inline Ref<ServerConfigComponent> s_serverConfig;
    static inline Ref<DataCenterComponent> s_dataCenter;
    static inline Ref<SettingComponent> s_setting;
    static inline Ref<DataTableComponent> s_dataTable;
    static inline Ref<ResourceComponent> s_resource;
    static inline Ref<CoroutineComponent> s_coroutine;
    static inline Ref<ProcedureComponent> s_procedure;
    static inline Ref<CommandComponent> s_command;
    static inline Ref<TestComponent> s_test;
    static inline std::string m_SB;  // the log in memory
    static inline int lineCount = 0;
};
