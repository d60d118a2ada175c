#include "online/SDKEntry.h"

#include "online/SDKBase.h"
#include "online/SDKInstantMessages.h"

SDKBase* SDKEntry::SDK() {
    if (!m_SDK) m_SDK = New<SDKBase>();
    return m_SDK;
}

void SDKEntry::GamePassCount_1() { TrackEvent("#GamePassCount_1", ""); }
void SDKEntry::GamePassCount_2() { TrackEvent("#GamePassCount_2", ""); }
void SDKEntry::GamePassCount_3() { TrackEvent("#GamePassCount_3", ""); }
void SDKEntry::GamePassCount_4() { TrackEvent("#GamePassCount_4", ""); }
