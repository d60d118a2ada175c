/*
 * Sets or clears the base animation of a character's AIAnimator once on entering the state, then
 * finishes; OnEnter and ErrorCheck both find the animator through Target, so they judge the same
 * object.
 */
#include "actors/AIAnimator.h"
#include "engine/fsm/ScriptAction.h"

ENUM(SetAiAnimatorMode, SetBaseAnim = 0);

// What the character does when it does nothing else; without a name, what it usually does.
class SetAiAnimator : public ScriptAction {
public:
    ScriptObject gameObject;  // the owner when there is none
    SetAiAnimatorMode mode = SetAiAnimatorMode::SetBaseAnim;
    ScriptString baseAnimName;

    void OnEnter() override {
        // Without an animator neither call is made, but the action still finishes.
        AIAnimator* animator = Target();
        if (animator && baseAnimName.Value().empty()) animator->ClearBaseAnim();
        if (animator && !baseAnimName.Value().empty()) animator->SetBaseAnim(baseAnimName);
        Finish();
    }

    std::string ErrorCheck() override {
        const AIAnimator* animator = Target();
        if (!animator) return "Requires an AI Animator.\n";
        const std::string& name = baseAnimName;
        // An empty name passes, since OnEnter then clears the base animation instead of setting
        // one.
        return name.empty() || animator->HasDirectionalAnimation(name) ? "" : "Unknown animation " + name + ".\n";
    }

private:
    AIAnimator* Target() const {
        const GameObject* target = gameObject.Value() ? gameObject.Value().Get() : Owner();
        return target->GetComponent<AIAnimator>();
    }
};
CLASS(SetAiAnimator, ScriptAction, gameObject, mode, baseAnimName);
