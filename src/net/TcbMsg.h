#pragma once
#include "engine/Core.h"

// Collects what the backend is to know of this player, and sends it in batches.
class TcbMsg : public Component {
public:
    // Null before it was made.
    static TcbMsg* Instance() { return s_instance; }

    void SendUnlockMonsterNum();

    void WhenCreated() override { s_instance = this; }

private:
    static inline Ref<TcbMsg> s_instance;
};
