/*
 * Gathers changed text meshes in a static queue and commits them together; the first one queued
 * creates the object that does so.
 */
#include "text/spkUpdateManager.h"

#include "text/spkTextMesh.h"

CLASS(spkUpdateManager, Component);
LATE_FRAME_ORDER(spkUpdateManager, LateFrameOrder::Gui);

void spkUpdateManager::QueueCommit(spkTextMesh* textMesh) {
    static Ref<spkUpdateManager> instance;
    // Queued before the manager exists, so a flush from its WhenEnabled already finds this mesh.
    s_textMeshes.push_back(textMesh);
    if (instance) return;
    GameObject* object = GameObject::Create("@spkUpdateManager");
    object->KeepAcrossScenes();
    instance = object->AddComponent<spkUpdateManager>();
}

void spkUpdateManager::FlushQueues() {
    // Meshes that are changed meanwhile wait for the next time.
    for (const Ref<spkTextMesh>& textMesh : std::exchange(s_textMeshes, {}))
        if (textMesh) textMesh->CommitNow();
}
