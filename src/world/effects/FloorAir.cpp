#include "run/GameManager.h"
#include "view/camera/CameraController.h"

// What drifts in the air of a floor, such as dust or mist: goes along with the camera.
class FloorAir : public Component {
public:
    float ZOffset = -20;  // before those who stand on the floor

    void EachFrame() override {
        const CameraController* camera = GameManager::Instance()->MainCameraController();
        if (!camera) return;
        Vector3 place = camera->transform()->Position();
        transform()->SetPosition({place.x, place.y, place.y + ZOffset});
    }
};
CLASS(FloorAir, Component, ZOffset);
