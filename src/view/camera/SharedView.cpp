#include "view/camera/SharedView.h"

#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/scene/WorldStatic.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "view/camera/PlaceInView.h"

namespace {
struct View {
    const PlayerController* followed = nullptr;  // only compared
    Vector2 place;                               // his, in the last frame
    Vector2 aside, velocity;
    bool isLedByPartner = false;
    bool isInMiddle = false;  // as in a fight, after which it stays there until one walks off
};
View s_view;
WORLD_STATIC(s_view);
}  // namespace

// Null unless he counts.
static const PlayerController* PartnerOf(const PlayerController* player) {
    const PlayerController* partner =
        player && GameManager::IsLocalCoop() ? GameManager::Instance()->GetOtherPlayer(player) : nullptr;
    return PlaysOn(partner) ? partner : nullptr;
}

static bool IsLocked(const PlayerController& player) {
    return !player.AcceptingAnyInput() || (player.CurrentRoom() && player.CurrentRoom()->IsSealed());
}

static constexpr float kWalk = 2;  // who is slower, stands

// The one who walks away more. Once the picture goes along with him, only if he stands while the other one walks off,
// who would be held at its edge.
static bool IsLedByPartner(const PlayerController& player, const PlayerController& partner, Vector2 half, bool fits) {
    const Vector2 way = half.Normalized();
    const float partnerAway = Vector2::Dot(partner.specRigidbody()->Velocity, way);
    const float playerAway = -Vector2::Dot(player.specRigidbody()->Velocity, way);
    if (fits) return partnerAway > playerAway;
    const float ahead = s_view.isLedByPartner ? partnerAway : playerAway;
    const float behind = s_view.isLedByPartner ? playerAway : partnerAway;
    const bool changes = ahead <= 0 && behind > kWalk;
    return s_view.isLedByPartner != changes;
}

// Half of their way apart. What doesn't fit into the picture is left out on the side of the one who stays behind, which
// is never the one who has to stay where he is.
static Vector2 FindMiddle(const CameraController& camera, const PlayerController& player,
                          const PlayerController& partner) {
    constexpr Vector2 kMargin(6, 3.5f);  // so that whoever leads sees where he goes, and isn't below his ammunition
    const Vector2 most = (camera.MaxVisiblePoint() - camera.MinVisiblePoint()) / 2 - kMargin;
    const Vector2 half = (PlaceInView(partner) - PlaceInView(player)) / 2;
    const Vector2 shown(std::clamp(half.x, -std::max(most.x, 0.0f), std::max(most.x, 0.0f)),
                        std::clamp(half.y, -std::max(most.y, 0.0f), std::max(most.y, 0.0f)));
    s_view.isLedByPartner = IsLedByPartner(player, partner, half, shown == half);
    const bool isPlayerLocked = IsLocked(player), isPartnerLocked = IsLocked(partner);
    const bool areInPicture = std::abs(half.x) <= most.x + kMargin.x && std::abs(half.y) <= most.y + kMargin.y;
    const Vector2 parting = partner.specRigidbody()->Velocity - player.specRigidbody()->Velocity;
    const bool isOneRiding = player.IsInMinecart() != partner.IsInMinecart();
    const bool stay = s_view.isInMiddle && !isOneRiding && Vector2::Dot(parting, half.Normalized()) < kWalk;
    s_view.isInMiddle = shown == half || (areInPicture && (isPlayerLocked || isPartnerLocked || stay));
    if (s_view.isInMiddle) return half;
    if (isPlayerLocked != isPartnerLocked)
        s_view.isLedByPartner = isPartnerLocked;
    else if (isOneRiding)
        s_view.isLedByPartner = partner.IsInMinecart();  // nobody is fetched out of a cart
    return s_view.isLedByPartner ? half * 2 - shown : shown;
}

// He was fetched, or is another one, since the first has died: the picture glides to where it belongs now. It doesn't
// from far away, nor when a scene has it in hand.
static void KeepPlace(const PlayerController* player, Vector2 place, bool isInHand) {
    constexpr float kStep = 1.5f, kFar = 30;
    const Vector2 way = s_view.place - place;
    if (s_view.followed && way.Magnitude() > kStep && !isInHand)
        s_view.aside = way.Magnitude() < kFar ? s_view.aside + way : Vector2();
    s_view.followed = player;
    s_view.place = place;
}

void SharedView::Update(const CameraController& camera) {
    constexpr float kTime = 0.15f, kFastest = 25;
    const PlayerController* player = LeadingPlayer();
    if (!player || !GameManager::IsLocalCoop()) return Forget();
    KeepPlace(player, PlaceInView(*player), camera.ManualControl());
    const PlayerController* partner = PartnerOf(player);
    const Vector2 wanted = partner ? FindMiddle(camera, *player, *partner) : Vector2();
    s_view.aside =
        Mathf::SmoothDamp(s_view.aside, wanted, s_view.velocity, kTime, kFastest, GameManager::INVARIANT_DELTA_TIME);
}

void SharedView::Forget() { s_view = {}; }

Vector2 SharedView::ToMiddle() { return s_view.aside; }

Vector2 SharedView::KeepInView(Vector2 middle, Vector2 halfView) {
    const PlayerController* player = LeadingPlayer();
    if (!player) return middle;
    constexpr Vector2 kMargin(3, 2.9375f);
    const Vector2 most = Vector2::Max(halfView - kMargin, Vector2());
    const PlayerController* partner = PartnerOf(player);
    const Vector2 one = PlaceInView(*player), other = partner ? PlaceInView(*partner) : one;
    const Vector2 leading = s_view.isLedByPartner ? other : one;
    // Between two who are too far apart for one picture, it would show neither, and nobody would be fetched.
    auto keep = [](float place, float a, float b, float lead, float reach) {
        const float low = std::max(a, b) - reach, high = std::min(a, b) + reach;
        if (low <= high) return std::clamp(place, low, high);
        return s_view.isInMiddle ? (a + b) / 2 : std::clamp(place, lead - reach, lead + reach);
    };
    return {keep(middle.x, one.x, other.x, leading.x, most.x), keep(middle.y, one.y, other.y, leading.y, most.y)};
}
