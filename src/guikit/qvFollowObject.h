#pragma once
#include "engine/Core.h"

class Camera;
class qvControl;
class qvGUIManager;

// Keeps the control on its object over a thing of the world.
class qvFollowObject : public Component {
public:
    Ref<Camera> mainCamera;  // that of the game, where none is set
    Ref<GameObject> attach;
    Vector3 offset;

    // Through the first camera's picture into the other one's world.
    static Vector3 ConvertWorldSpaces(Vector3 inPoint, Camera* inCamera, Camera* outCamera);
    // Begins anew, and moves the control at once.
    void ForceUpdate();
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

private:
    Ref<qvControl> m_control;
    Ref<qvGUIManager> m_manager;
};

// Draws controls that follow something near over those whose thing is far away.
class qvFollowObjectSorter : public Component {
public:
    static void Register(qvFollowObject* follow);
    static void Unregister(qvFollowObject* follow);
    void EachFrame() override;

private:
    struct FollowSortRecord {
        float distance = 0;
        Ref<qvFollowObject> follow;
        Ref<qvControl> control;
    };

    static inline std::vector<FollowSortRecord> s_list;
    static inline Ref<qvFollowObjectSorter> s_instance;
};
