#pragma once
#include "engine/Core.h"

class spkTextMesh;

// Builds the text meshes that were changed, all together at the end of each frame.
class spkUpdateManager : public Component {
public:
    static void QueueCommit(spkTextMesh* textMesh);
    // At once.
    static void FlushQueues();

    void WhenEnabled() override { FlushQueues(); }
    void EachFrameLate() override { FlushQueues(); }

private:
    static inline std::vector<Ref<spkTextMesh>> s_textMeshes;
};
