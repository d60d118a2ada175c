/*
 * Logs the start of the generic platform and gives a fixed preferred language, Chinese, without
 * asking the system.
 */
#include "run/PlatformInterfaceGenericPC.h"

#include "core/StringTableManagerTombrelSupportedLanguages.h"

CLASS(PlatformInterfaceGenericPC, PlatformInterface);

void PlatformInterfaceGenericPC::OnStart() { Log::Message("Starting Generic PC platform interface."); }

StringTableManagerTombrelSupportedLanguages PlatformInterfaceGenericPC::OnGetPreferredLanguage() {
    return StringTableManagerTombrelSupportedLanguages::CHINESE;
}
