#pragma once
#include "engine/core/Dictionary.h"
#include "engine/session/NetworkBehaviour.h"

// Stands on every peer for a thing of the world that both of them have: an enemy, a table. The Process keeps the
// things.
template <class Nbe, class Process, class Thing>
class NetThingBehaviour : public NetworkBehaviour {
public:
    // By its network id.
    static bool Find(uint64_t netObjId, Nbe*& nbe) {
        const Ref<Nbe>* found = s_all.Find(netObjId);
        nbe = found ? found->Get() : nullptr;
        return nbe;
    }
    // On the host, when a level ends.
    static void CleanAll() {
        std::vector<Ref<Nbe>> all;
        for (const auto& [id, nbe] : s_all) all.push_back(nbe);
        for (const Ref<Nbe>& nbe : all)
            if (nbe) nbe->gameObject()->DestroyNow();
    }

    // Null while this peer has no such thing.
    Thing* Hold() {
        if (m_thing) return m_thing.Get();
        Process* process = Process::DirectInstance.Get();
        const Ref<Thing>* found =
            process && !process->IsExpected(NetworkObjectId()) ? process->Find(NetworkObjectId()) : nullptr;
        if (!found) return nullptr;
        m_thing = *found;
        m_thing ? WhenFound(*m_thing) : WhenLost();
        return m_thing.Get();
    }

    void OnNetworkSpawn() override {
        gameObject()->KeepAcrossScenes();
        gameObject()->SetName(Format("{0}_nid:{1}", Name(), NetworkObjectId()));
        s_all[NetworkObjectId()] = static_cast<Nbe*>(this);
    }
    void OnNetworkDespawn() override { s_all.Remove(NetworkObjectId()); }

protected:
    virtual void WhenFound(Thing& thing) {}
    // The thing has gone without a word.
    virtual void WhenLost() { Process::DirectInstance->Forget(NetworkObjectId()); }

    bool IsTimeToSend() {
        const float now = Time::UnscaledTime();
        if (SendRate == 0 || now <= mNextSendTime) return false;
        mNextSendTime = now + SendRate;
        return true;
    }

    float SendRate = 0.133f;  // seconds

private:
    static inline Dictionary<uint64_t, Ref<Nbe>> s_all;

    float mNextSendTime = 0;
    Ref<Thing> m_thing;
};
