/*
 * Switches a talking character's renderer, outlines, shadow and body together; OnEnter does so
 * once for its owner, while the static SetVisible serves callers that already hold the character.
 */
#include "text/actions/KnownActions.h"

#include "engine/gfx/Renderer.h"
#include "physics/BecomeSolid.h"
#include "physics/SpeculativeRigidbody.h"
#include "text/TalkDoerLite.h"
#include "world/UltraFortunesFavor.h"

CLASS(SetNpcVisibility, ScriptAction, visible);

void SetNpcVisibility::OnEnter() {
    if (auto* talkDoer = Owner()->GetComponent<TalkDoerLite>()) SetVisible(talkDoer, visible);
    Finish();
}

void SetNpcVisibility::SetVisible(TalkDoerLite* talkDoer, bool visible) {
    if (talkDoer->renderer()) talkDoer->renderer()->SetEnabled(visible);
    talkDoer->SetShowOutlines(visible);
    if (talkDoer->shadow) talkDoer->shadow->GetComponent<Renderer>()->SetEnabled(visible);
    // Showing goes through BecomeSolid instead of a bare enable. The shield is switched for a
    // character without a body.
    if (SpeculativeRigidbody* body = talkDoer->specRigidbody())
        visible ? BecomeSolid(body) : body->SetEnabled(false);
    else if (UltraFortunesFavor* shield = talkDoer->ultraFortunesFavor())
        shield->SetEnabled(visible);
}
