/*
 * Lets a barrel roll on the peer that last kicked or stopped it and brings the result to the other
 * one. Kicks, stops and the fireplace go out as events whose sender is skipped, having acted
 * already. In between, the peer named by lastOperationClientId sends position and state whenever
 * they differ from prevInfo. Breaking takes its own way: a client asks the host, and the host
 * announces it and destroys the network object.
 */
#include "net/KickableNbe.h"

#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "net/NetKickableSyncProcess.h"
#include "net/SharedEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "world/OccupiedCells.h"
#include "world/breakables/MinorBreakable.h"

CLASS(KickableNbe, NetworkBehaviour);
RECORD(KickableNetInfo, pos, isBroken);

bool KickableNetInfo::operator==(const KickableNetInfo& other) const {
    static constexpr float kNear = 0.01f;
    return std::abs(pos.x - other.pos.x) <= kNear && std::abs(pos.y - other.pos.y) <= kNear &&
           isBroken == other.isBroken;
}

// What the sender, who has the barrel from now on, has done on his side already.
template <class... Args>
class BarrelEvent : public SharedEvent<KickableNbe, uint64_t, Args...> {
public:
    BarrelEvent(const char* name, std::function<void(KickableObject& barrel, const Args&... arguments)> action)
        : SharedEvent<KickableNbe, uint64_t, Args...>(
              name, EventPath::ToAll,
              [action = std::move(action)](KickableNbe* nbe, uint64_t sender, const Args&... arguments) {
                  // Set before the sender is sorted out, so that a peer which was sending until
                  // now stops doing so, even when it has no barrel to act on.
                  nbe->lastOperationClientId = sender;
                  KickableObject* barrel = sender == Network::LocalClientId() ? nullptr : nbe->Hold();
                  if (barrel) action(*barrel, arguments...);
              },
              CallRight::Anybody) {}
};

static const BarrelEvent<Vector2> s_kick("KickableNbe.KickBlueDrum", [](KickableObject& barrel, Vector2 direction) {
    // The free direction becomes one of the cardinal ones. The same number picks the vector and
    // goes along to Kick_Net, so the two can't disagree.
    const int quadrant = OrvikMathCollege::VectorToQuadrant(direction);
    barrel.Kick_Net(IntVector2::Cardinals()[static_cast<size_t>(quadrant)], quadrant);
});
static const BarrelEvent<bool, Vector2> s_stop("KickableNbe.StopBlueDrum",
                                               [](KickableObject& barrel, bool bounceBack, Vector2 pos) {
                                                   barrel.StopRolling_Net(bounceBack);
                                                   KickableNbe::Move(barrel, pos);
                                               });
static const BarrelEvent<> s_fireplace("KickableNbe.AttachFirePlace",
                                       [](KickableObject& barrel) { barrel.AttachFirePlace(); });
static const SharedEvent<KickableNbe, uint64_t, KickableNetInfo> s_state(
    "KickableNbe.SyncBlueDrumState", EventPath::ToAll,
    [](KickableNbe* nbe, uint64_t sender, const KickableNetInfo& info) {
        if (sender != Network::LocalClientId()) nbe->Apply(info);
    },
    CallRight::Anybody, Delivery::Unreliable);

static void Break(KickableNbe* nbe) {
    const KickableObject* barrel = nbe->Hold();
    auto* breakable = barrel ? barrel->GetComponent<MinorBreakable>() : nullptr;
    // The check keeps a barrel that broke here by itself from being broken twice.
    if (breakable && !breakable->IsBroken()) breakable->NetSetBroken();
    auto* process = NetKickableSyncProcess::DirectInstance.Get();
    if (!barrel && process) process->Drop(nbe->NetworkObjectId());
}
// Its object goes with it, so the host's word comes first and is sure to come.
static const SharedEvent<KickableNbe> s_broken("KickableNbe.BlueDrumBroken", EventPath::FromHost, &Break);
// The host only breaks its own barrel for this. Its EachFrame then finds the barrel broken, and
// TellBroken announces it and destroys the object.
static const SharedEvent<KickableNbe> s_askBreak("KickableNbe.AskBreakBlueDrum", EventPath::ToHost, &Break,
                                                 CallRight::Anybody);

void KickableNbe::SendKick(Vector2 direction) {
    // Taken over at once, without waiting for the event, so that EachFrame can send the first
    // positions of the roll.
    lastOperationClientId = Network::LocalClientId();
    s_kick.Tell(this, lastOperationClientId, direction);
}
void KickableNbe::SendStop(bool bounceBack, Vector2 pos) {
    lastOperationClientId = Network::LocalClientId();
    s_stop.Tell(this, lastOperationClientId, bounceBack, pos);
}
void KickableNbe::SendAttachFirePlace() { s_fireplace.Tell(this, Network::LocalClientId()); }

void KickableNbe::EachFrame() {
    const KickableObject* barrel = Hold();
    const auto* breakable = barrel ? barrel->GetComponent<MinorBreakable>() : nullptr;
    if (!breakable) return;
    if (lastOperationClientId == Network::LocalClientId() && IsTimeToSend()) {
        const KickableNetInfo info{barrel->transform()->Position(), breakable->IsBroken()};
        if (info != prevInfo) s_state.Tell(this, Network::LocalClientId(), prevInfo = info);
    }
    if (breakable->IsBroken()) TellBroken();
}

void KickableNbe::TellBroken() {
    // EachFrame comes here in each frame while the barrel is broken, and WhenLost may follow; only
    // the first call gets past this.
    if (std::exchange(m_isBroken, true)) return;
    if (!Network::IsServer()) return s_askBreak.Tell(this);
    s_broken.Tell(this);
    gameObject()->Destroy();
}

// Some are gone in the frame in which they break.
void KickableNbe::WhenLost() {
    NetThingBehaviour::WhenLost();
    TellBroken();
}

void KickableNbe::Move(KickableObject& barrel, Vector2 pos) {
    // A position that fails this check is dropped, and the barrel stays where it was.
    if (!OccupiedCells::HasCells(*barrel.specRigidbody(), pos)) return;
    barrel.specRigidbody()->SetPosition(pos);
    barrel.transform()->SetPosition(pos);
    barrel.sprite()->UpdateZDepth();
}

void KickableNbe::Apply(const KickableNetInfo& info) {
    // prevInfo serves both directions: a peer that takes the barrel over compares with what it
    // last received and doesn't send the same state back.
    if (info == prevInfo) return;
    prevInfo = info;
    KickableObject* barrel = Hold();
    auto* breakable = barrel ? barrel->GetComponent<MinorBreakable>() : nullptr;
    if (!breakable) return;
    Move(*barrel, info.pos);
    // Breaking goes one way; a state that says unbroken never mends a barrel that is broken here.
    if (info.isBroken && !breakable->IsBroken()) breakable->NetSetBroken();
}

void KickableNbe::OnNetworkSpawn() {
    NetThingBehaviour::OnNetworkSpawn();
    // Until somebody kicks it, the owner is the one who reports.
    lastOperationClientId = OwnerClientId();
}

void KickableNbe::OnNetworkDespawn() {
    NetThingBehaviour::OnNetworkDespawn();
    if (auto* process = NetKickableSyncProcess::DirectInstance.Get()) process->Release(NetworkObjectId());
}
