/*
 * Links two portals of different kinds in the same room, so that a shot or an actor entering one
 * leaves by the other. Open settles the place of a new portal, finds its partner, destroys the
 * room's superfluous portals and enters the new one in StaticReferenceManager::AllPortals, through
 * which they find each other. From then on trigger contacts pass to SendThrough while pairedPortal
 * is set. A portal with a FacewallCamera also draws the surroundings of its partner into a texture
 * each frame. WhenDestroyed undoes the link, the entry and the texture.
 */
#include "world/elevators/PortalGunPortalController.h"

#include "actors/AIActor.h"
#include "actors/KnockbackDoer.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector3Extensions.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/StaticReferenceManager.h"
#include "view/camera/CameraController.h"

CLASS(PortalGunPortalController, OrvikBehaviour, IsAlternatePortal, PortalNormal, FacewallCamera, PortalRenderer,
      FacewallMaskTexture, PixelWidth, PixelHeight);

// --- The pair ---

void PortalGunPortalController::BecomeLinkedTo(PortalGunPortalController* otherPortal) {
    // This links one direction only, so both portals have to be told, as LinkWithOtherKind does. A
    // portal without a camera needs no more than the pointer.
    pairedPortal = otherPortal;
    if (!FacewallCamera) return;
    m_doRender = true;
    const Vector2 normal = otherPortal->PortalNormal;
    // The camera goes to a spot in front of the partner, before the platform's offset is added.
    // For a normal of (0, -1) that is 2.375 units below it; for (1, 0) it is 1 to the right and
    // 0.375 below.
    FacewallCamera->transform()->SetPosition(otherPortal->transform()->Position() +
                                             Vector3(normal.x, 2 * normal.y - 0.375f, -10) +
                                             CameraController::PLATFORM_CAMERA_OFFSET);
    PortalRenderer->SetEnabled(true);
}

void PortalGunPortalController::BecomeUnlinked() {
    pairedPortal = nullptr;
    m_doRender = false;
    if (FacewallCamera && PortalRenderer) PortalRenderer->SetEnabled(false);
}

void PortalGunPortalController::WhenCreated() {
    if (FacewallCamera && !m_renderTarget) PreparePicture();
}

void PortalGunPortalController::WhenStarted() { StartRoutine(Open()); }

Routine PortalGunPortalController::Open() {
    constexpr float kDown = 0.125f, kUpTheWall = 0.5f, kHeightOnWall = 0.75f;
    // A portal in a wall moves up by 0.375, any other down by 0.125. The transform is moved
    // directly, so the body is reinitialized afterwards.
    transform()->SetPosition(transform()->Position() + Vector3(0, FacewallCamera ? kUpTheWall - kDown : -kDown));
    if (FacewallCamera) sprite()->HeightOffGround += kHeightOnWall;
    specRigidbody()->Reinitialize();
    specRigidbody()->OnEnterTrigger.Add<&PortalGunPortalController::HandleTriggerCollision>(this);
    // The link has to come before the destruction, because DestroyOtherPortals spares only this
    // portal and its partner.
    LinkWithOtherKind();
    DestroyOtherPortals();
    if (pairedPortal) pairedPortal->BecomeLinkedTo(this);
    StaticReferenceManager::AllPortals.push_back(this);
    co_await NextFrame();
    // A flipped sprite belongs to a portal that faces left. The test of the rotation below turns
    // only a normal that points down, so it leaves (-1, 0) as it is.
    if (sprite()->FlipY()) {
        PortalNormal = {-1, 0};
        specRigidbody()->Reinitialize();
    }
    if (transform()->Rotation() != Quaternion() && PortalNormal.y < 0) PortalNormal = {0, 1};
}

// Others on the floor have partners of their own.
static bool IsOfSameRoom(const PortalGunPortalController& one, const PortalGunPortalController& other) {
    return one.transform()->Parent() == other.transform()->Parent();
}

void PortalGunPortalController::LinkWithOtherKind() {
    for (const Ref<PortalGunPortalController>& portal : StaticReferenceManager::AllPortals) {
        // The kinds have to differ, which also rules out this portal itself. The first match in
        // the list is taken.
        if (!portal || portal->IsAlternatePortal == IsAlternatePortal || !IsOfSameRoom(*this, *portal)) continue;
        portal->BecomeLinkedTo(this);
        BecomeLinkedTo(portal);
        return;
    }
}

void PortalGunPortalController::DestroyOtherPortals() {
    // The loop goes over a copy, since WhenDestroyed erases from AllPortals and could otherwise
    // invalidate the iterators.
    const auto portals = StaticReferenceManager::AllPortals;
    for (auto portal = portals.rbegin(); portal != portals.rend(); ++portal)
        if (*portal && *portal != this && *portal != pairedPortal && IsOfSameRoom(*this, **portal))
            (*portal)->gameObject()->Destroy();
}

void PortalGunPortalController::WhenDestroyed() {
    if (pairedPortal) {
        // The partner may have a new partner by now: when a portal replaces one of its own kind,
        // the remaining one is linked to the newcomer before the old one goes. Then it must not be
        // unlinked.
        if (pairedPortal->pairedPortal.operator->() == this) pairedPortal->BecomeUnlinked();
        BecomeUnlinked();
    }
    std::erase_if(StaticReferenceManager::AllPortals,
                  [this](const Ref<PortalGunPortalController>& portal) { return portal.operator->() == this; });
    if (m_renderTarget) RenderTarget::GiveBack(m_renderTarget);
    OrvikBehaviour::WhenDestroyed();
}

// --- The picture ---

void PortalGunPortalController::PreparePicture() {
    FacewallCamera->isOrthographic = true;
    FacewallCamera->orthographicSize = 1;
    FacewallCamera->SetEnabled(false);  // it is rendered by hand
    m_renderTarget = RenderTarget::Take(PixelWidth, PixelHeight, 24);
    m_renderTarget->filter = TextureFilter::Point;
    FacewallCamera->target = m_renderTarget;
    Material* material = PortalRenderer->OwnMaterial();
    material->shader = ShaderCache::Acquire("Orvik/Effects/CutoutPortalInternalTilted");
    material->SetTexture("_MainTex", m_renderTarget);
    material->SetTexture("_MaskTex", FacewallMaskTexture);
}

void PortalGunPortalController::EachFrameLate() {
    constexpr int kBackground = Layers::Mask({Layers::BG_Nonsense, Layers::BG_Critical});
    constexpr int kForeground = Layers::Mask(
        {Layers::FG_Nonsense, Layers::ShadowCaster, Layers::Default, Layers::FG_Reflection, Layers::FG_Critical});
    // The flag is set only for a portal that has a camera, so FacewallCamera needs no check below.
    if (!m_doRender) return;
    FacewallCamera->clearFlags = CameraClearFlags::SolidColor;
    FacewallCamera->backgroundColor = Color::Black();
    FacewallCamera->cullingMask = kBackground;
    FacewallCamera->Render();
    // The second pass clears only the depth. The background drawn by the first one stays, and the
    // foreground layers are drawn over it whatever their depth.
    FacewallCamera->clearFlags = CameraClearFlags::Depth;
    FacewallCamera->backgroundColor = Color(0, 0, 0, 0);
    FacewallCamera->cullingMask = kForeground;
    FacewallCamera->Render();
}

// --- The way through ---

void PortalGunPortalController::HandleTriggerCollision(SpeculativeRigidbody* otherRigidbody, SpeculativeRigidbody*,
                                                       CollisionData*) {
    if (!pairedPortal) return;
    if (auto* shot = otherRigidbody->GetComponent<Projectile>())
        SendThrough(shot);
    else if (auto* actor = otherRigidbody->GetComponent<GameActor>())
        SendThrough(actor);
}

void PortalGunPortalController::SendThrough(Projectile* projectile) {
    const Vector2 exit = pairedPortal->PortalNormal;
    // The turn leads from the direction into this portal to the direction out of the other. With a
    // normal of (0, -1) here the way in is up, 90 degrees; an exit of (1, 0) is 0 degrees. The
    // turn is -90, and a shot flying up leaves to the right.
    const float turn =
        Mathf::DeltaAngle(OrvikMathCollege::Atan2Degrees(-PortalNormal), OrvikMathCollege::Atan2Degrees(exit));
    SpeculativeRigidbody* body = projectile->specRigidbody();
    // The shot starts half a unit out of a portal that faces sideways, and a whole unit out of one
    // that faces up or down.
    const Vector2 place = pairedPortal->specRigidbody()->UnitCenter() + exit.Normalized() * (exit.x != 0 ? 0.5f : 1);
    projectile->transform()->SetPosition(ToVector3ZisY(place));
    body->Reinitialize();
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
    // Without these exceptions the shot could touch the partner's trigger on arrival and be sent
    // straight back.
    body->RegisterGhostCollisionException(pairedPortal->specRigidbody());
    body->RegisterGhostCollisionException(specRigidbody());
    projectile->SendInDirection(Rotate(projectile->Direction, turn), false);
    // The contact that led here belongs to the place the shot has left, so it is skipped.
    // LastPosition moves along, so that the jump between the portals doesn't lie between it and
    // the new position.
    PhysicsEngine::SkipCollision = true;
    projectile->LastPosition = projectile->transform()->Position();
}

void PortalGunPortalController::SendThrough(GameActor* actor) {
    constexpr float kPush = 10, kSeconds = 0.5f;
    const Vector2 exit = pairedPortal->PortalNormal;
    SpeculativeRigidbody* body = actor->specRigidbody();
    // Below a wall there has to be room for the head.
    const Vector2 offset = Vector2(actor->transform()->Position()) - body->UnitCenter() + exit * (exit.y < 0 ? 3 : 1);
    // The offset includes the way from the body's centre to the transform, so it is the centre
    // that ends up 1 or 3 units out. If the transform lies 0.5 below the centre and the exit is
    // (0, -1), the offset is (0, -3.5) and the centre arrives 3 below the portal.
    const Vector2 place = pairedPortal->specRigidbody()->UnitCenter() + offset;
    if (auto* player = As<PlayerController>(actor)) {
        player->WarpToPoint(place);
        body->RecheckTriggers = false;
    } else if (As<AIActor>(actor)) {
        actor->transform()->SetPosition(place);
        body->Reinitialize();
    }
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body, {}, true);
    // For half a second neither portal reacts to the actor. The push along the exit is there to
    // carry him clear before they do again.
    body->RegisterTemporaryCollisionException(pairedPortal->specRigidbody(), kSeconds);
    body->RegisterTemporaryCollisionException(specRigidbody(), kSeconds);
    if (auto* knockback = body->GetComponent<KnockbackDoer>()) knockback->ApplyKnockback(exit, kPush);
}
