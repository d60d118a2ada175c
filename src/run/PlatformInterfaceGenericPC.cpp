#include "run/PlatformInterfaceGenericPC.h"

CLASS(PlatformInterfaceGenericPC, PlatformInterface);

void PlatformInterfaceGenericPC::OnStart() { Log::Message("Starting Generic PC platform interface."); }

StringTableManagerTombrelSupportedLanguages PlatformInterfaceGenericPC::OnGetPreferredLanguage() {
    constexpr StringTableManagerTombrelSupportedLanguages kChinese{11};
    return kChinese;
}
