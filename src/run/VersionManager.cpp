/*
 * Puts the version text together at the first call and keeps it; without build data, "null" stands
 * in the brackets.
 */
#include "run/VersionManager.h"

#include "engine/platform/SystemInfo.h"
#include "run/BuildSOdata.h"
#include "run/OrvikResources.h"

const std::string& VersionManager::DisplayVersionNumber() {
    static const std::string version = [] {
        auto* build = OrvikResources::Load<BuildSOdata>("ScriptableObjectData/BuildData");
        return Format("{0}({1})", SystemInfo::ApplicationVersion(), build ? build->versionCode : "null");
    }();
    return version;
}
