#include "world/elevators/CryoOption.h"

#include "engine/fsm/ScriptrailFsm.h"
#include "render/spkSpriteAnimator.h"
#include "text/TalkDoerLite.h"

void CryoOption::Connect(const TalkDoerLite& button) {
    const ScriptrailFsm* script = button.scriptrailFsm();
    if (!script) return;
    auto find = [&](const char* name) {
        return static_cast<BoolVariable*>(script->FindVariable(name, FieldTypeOf<bool>));
    };
    m_isCryo = find("IS_CRYO");
    m_isNormal = find("IS_NORMAL");
}

void CryoOption::Show(bool isCryo, bool isNormal) {
    if (!IsConnected()) return;
    m_isCryo->value = isCryo;
    m_isNormal->value = isNormal;
}

void CryoOption::Choose(bool isCryo, spkSpriteAnimator* animator, const std::string& clip) {
    Show(isCryo, !isCryo);
    if (animator && !clip.empty()) animator->Play(clip);
}
