/*
 * Turns a stored class name into a new pattern by looking it up among the registered classes.
 */
#include "bulletscript/BulletScriptSelector.h"

#include "bulletscript/BulletLite.h"

using namespace Orvik::BulletScript;

RECORD(BulletScriptSelector, scriptTypeName);

Ref<Bullet> BulletScriptSelector::CreateInstance() const {
    const ClassInfo* info = Classes::Find(scriptTypeName);
    // The two bases themselves are refused; a name counts only if its class derives from one.
    bool isPattern = info && info->create && (info->Is(ClassInfoOf<Script>) || info->Is(ClassInfoOf<ScriptLite>)) &&
                     info != &ClassInfoOf<Script> && info != &ClassInfoOf<ScriptLite>;
    if (isPattern) return Ref<Bullet>::Adopt(static_cast<Bullet*>(info->create()));
    Log::Error("Unknown type! {0}", scriptTypeName);
    return nullptr;
}
