#pragma once
#include <map>

#include "dungeon/rooms/RoomHandler.h"
#include "engine/net/Network.h"
#include "net/GameNetPortal.h"
#include "net/NetLevelSyncProcess.h"
#include "net/NetProcess.h"
#include "net/NetResource.h"
#include "net/PlacedSpawnInfos.h"
#include "net/ServerBaseNbe.h"
#include "net/WorldEvent.h"
#include "run/GameManager.h"

// What the host says of the things of one kind.
template <class Process, class Info>
class ThingMessages {
public:
    ThingMessages(const char* kind, const char* things, const char* spawn, EventIds clear)
        : m_kind(kind),
          m_spawn(spawn, EventPath::ToOthers,
                  [kind](const std::vector<Info>& infos) {
                      Process* process = Process::DirectInstance.Get();
                      if (Network::IsServer() || !process) return;
                      Log::Message("[{0}]副机收到 批量生成   count:{1}", kind, infos.size());
                      process->Receive(infos);
                  }),
          m_clear(clear, EventPath::FromHost, [kind, things](ServerBaseNbe*) {
              Log::Message("[{0}]副机接收 准备补发  先清理本地的所有{1}", kind, things);
              if (Process* process = Process::DirectInstance.Get()) process->DestroyLocalUnHold();
          }) {}

    void Tell(const std::vector<Info>& infos) const {
        Log::Message("[{0}]主机发送 批量生成   count:{1}", m_kind, infos.size());
        m_spawn.Tell(infos);
    }
    // Before a client gets all of them, it drops what it has of the kind and the host doesn't know of.
    void TellToClear(uint64_t clientId) const {
        Log::Message("[{0}]主机发送 准备补发，通知副机清理数据", m_kind);
        m_clear.TellOnly(ServerBaseNbe::Instance(), TargetsOf(EventPath::ToOwner, clientId));
    }
    void TellAll(const std::vector<Info>& infos, uint64_t clientId) const {
        Log::Message("[{0}]主机补发 批量生成   count:{1}  clientId:{2}", m_kind, infos.size(), clientId);
        m_spawn.TellOnly(clientId, infos);
    }

private:
    const char* m_kind;
    WorldEvent<std::vector<Info>> m_spawn;
    SharedEvent<ServerBaseNbe> m_clear;
};

// The things of one kind that both peers of a session have. The host places them, gives each an object in the session,
// and tells the other peer in batches; that one makes a copy in each frame. Things keep their network id and room.
template <class Process, class Thing, class Info>
class NetThingsProcess : public NetProcessOf<Process> {
public:
    using Messages = ThingMessages<Process, Info>;

    // The host has placed a thing.
    void Add(Thing* thing, const Info& info) { m_placed.push_back({thing, info}); }
    // The host has told of them, maybe not for the first time.
    void Receive(const std::vector<Info>& infos) {
        for (const Info& info : infos) {
            if (const Ref<Thing>* known = info.netObjId != 0 ? Find(info.netObjId) : nullptr) {
                if (*known) CatchUp(**known, info);
                continue;
            }
            if (info.netObjId != 0) Drop(info.netObjId);
            m_expected.push_back(info);
        }
    }

    bool IsExpected(uint64_t netObjId) const { return FindExpected(netObjId) != m_expected.end(); }
    // Null when there never was one; it may be destroyed.
    const Ref<Thing>* Find(uint64_t netObjId) const { return m_held.Find(netObjId); }
    void Forget(uint64_t netObjId) { m_held.Remove(netObjId); }
    std::vector<Ref<Thing>> Held() const {
        std::vector<Ref<Thing>> things;
        for (const auto& [id, thing] : m_held) things.push_back(thing);
        return things;
    }
    // Its object in the session has gone, and it stays.
    void Release(uint64_t netObjId) {
        auto expected = FindExpected(netObjId);
        if (expected != m_expected.end()) {
            m_expected[static_cast<size_t>(expected - m_expected.begin())].netObjId = 0;
        } else if (const Ref<Thing>* thing = Find(netObjId)) {
            m_unheld.push_back(*thing);
            Forget(netObjId);
        }
    }
    // It has ended before there was a copy.
    void Drop(uint64_t netObjId) {
        std::erase_if(m_expected, [&](const Info& info) { return info.netObjId == netObjId; });
    }
    // Those that the host doesn't know of, before it sends all again.
    void DestroyLocalUnHold() {
        std::erase_if(m_expected, [](const Info& info) { return info.netObjId == 0; });
        for (const Ref<Thing>& thing : std::exchange(m_unheld, {}))
            if (thing) thing->gameObject()->Destroy();
    }
    // A client that has joined wants all.
    void RequestSpawnedInfo(uint64_t clientId) { m_resends[clientId] = {.things = Held()}; }

    void Update() override {
        if (!GameManager::HasInstance()) return;
        if (Network::IsServer()) TellPlaced();
        if (GameManager::Instance()->GetCurrentSceneId() == -1) return;
        if (Network::IsServer()) TellAgain();
        CreateNext();
    }
    void ClearLevelData() override {
        m_held.Clear();
        m_placed.clear();
        m_unheld.clear();
        m_resends.clear();
    }

    void ExpectLevel() override { m_expected.clear(); }

protected:
    static constexpr double kSecondsBetween = 1;

    static const NetResource& Templates() { return *GameNetPortal::Instance()->NetResource; }
    virtual const Ref<GameObject>& NetworkTemplate() const = 0;
    // Whether new things may be told now, and how many at once.
    virtual size_t Batch() { return SIZE_MAX; }
    virtual void WhenAllAreTold() {}
    // As it is now. For somebody who has joined, the info is a new one.
    virtual void Describe(Thing& thing, Info& info, bool isForJoined) const = 0;
    virtual const Messages& Session() const = 0;
    virtual RoomHandler* RoomOf(const Info& info) const {
        return NetLevelSyncProcess::DirectInstance ? NetLevelSyncProcess::DirectInstance->GetRoomByIndex(info.roomIdx)
                                                   : nullptr;
    }
    virtual bool NeedsRoom(const Info& info) const { return true; }
    // Whether it has ended before the other peer heard of it.
    virtual bool IsOver(const Thing& thing) const { return false; }
    // What happened to it on the host while this peer still loaded went past it.
    virtual void CatchUp(Thing& thing, const Info& info) {}
    // Null when that is impossible.
    virtual Thing* Create(const Info& info, RoomHandler& room) = 0;

private:
    struct Placed {
        Ref<Thing> thing;
        Info info;
    };
    struct Resend {
        std::optional<double> time;  // of the last word to the client
        std::vector<Ref<Thing>> things;
    };

    auto FindExpected(uint64_t netObjId) const {
        return std::find_if(m_expected.begin(), m_expected.end(),
                            [&](const Info& info) { return info.netObjId == netObjId; });
    }
    static uint64_t& IdOf(Thing& thing) {
        if constexpr (requires { thing.NetObjID; })
            return thing.NetObjID;
        else
            return thing.NetObjectId;
    }
    static int RoomIndexOf(const Thing& thing) {
        const auto* rooms = NetLevelSyncProcess::DirectInstance.Get();
        return rooms ? rooms->GetRoomIndex(thing.NetRoom) : -1;
    }

    void Hold(Thing& thing) {
        auto* object = GameObject::Instantiate(NetworkTemplate().Get())->template GetComponent<NetworkObject>();
        object->Spawn(Network::ServerClientId());
        IdOf(thing) = object->NetworkObjectId;
        m_held[object->NetworkObjectId] = &thing;
    }

    // The newest first. Those in rooms without a number wait for the end of the floor's making.
    void TellPlaced() {
        if (m_placed.empty()) return;
        const size_t left = Batch();
        std::vector<Info> batch;
        for (size_t i = m_placed.size(); i-- > 0 && batch.size() < left;) {
            Placed placed = m_placed[i];
            placed.info.roomIdx = placed.thing ? RoomIndexOf(*placed.thing) : -1;
            if (placed.thing && placed.info.roomIdx < 0 && NeedsRoom(placed.info)) continue;
            m_placed.erase(m_placed.begin() + static_cast<ptrdiff_t>(i));
            if (!placed.thing || IsOver(*placed.thing)) continue;
            Hold(*placed.thing);
            placed.info.netObjId = IdOf(*placed.thing);
            Describe(*placed.thing, placed.info, false);
            batch.push_back(placed.info);
        }
        if (!batch.empty()) Session().Tell(batch);
        if (m_placed.empty()) WhenAllAreTold();
    }

    // One client a frame: first it drops what it has alone, and a second later it gets all.
    void TellAgain() {
        const double now = Time::SecondsSinceStart();
        for (auto& [client, resend] : m_resends) {
            if (!resend.time)
                Session().TellToClear(client);
            else if (now - *resend.time >= kSecondsBetween && !resend.things.empty())
                Session().TellAll(DescribeAll(std::exchange(resend.things, {})), client);
            else
                continue;
            resend.time = now;
            return;
        }
    }
    std::vector<Info> DescribeAll(const std::vector<Ref<Thing>>& things) const {
        std::vector<Info> infos;
        for (const Ref<Thing>& thing : things) {
            if (!thing || !m_held.Contains(IdOf(*thing))) continue;  // it has ended since he asked
            Info info;
            info.netObjId = IdOf(*thing);
            info.sceneId = GameManager::Instance()->GetCurrentSceneId();
            info.roomIdx = RoomIndexOf(*thing);
            Describe(*thing, info, true);
            if (info.roomIdx >= 0 || !NeedsRoom(info))
                infos.push_back(info);
            else
                Log::Message("主机补发 error:{0}的房间下标是负数 netRoom:{1}", thing->Name(), thing->NetRoom);
        }
        return infos;
    }

    void CreateNext() {
        const int sceneId = GameManager::Instance()->GetCurrentSceneId();
        for (size_t i = 0; i < m_expected.size(); ++i) {
            const Info info = m_expected[i];
            const bool isKnown = info.netObjId != 0 && m_held.Contains(info.netObjId);
            RoomHandler* room = info.sceneId == sceneId ? RoomOf(info) : nullptr;
            if (!isKnown && !room) continue;
            m_expected.erase(m_expected.begin() + static_cast<ptrdiff_t>(i--));
            Thing* thing = isKnown ? nullptr : Create(info, *room);
            if (!thing) continue;
            IdOf(*thing) = info.netObjId;
            thing->NetRoom = room->NetGuid;
            if (info.netObjId != 0)
                m_held[info.netObjId] = thing;
            else
                m_unheld.push_back(thing);
            return;
        }
    }

    Dictionary<uint64_t, Ref<Thing>> m_held;
    std::vector<Placed> m_placed;      // not told yet
    std::vector<Info> m_expected;      // told by the host, but not made yet
    std::vector<Ref<Thing>> m_unheld;  // without an object in the session
    std::map<uint64_t, Resend> m_resends;
};
