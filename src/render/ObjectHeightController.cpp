#include "render/ObjectHeightController.h"

CLASS(ObjectHeightController, Component, heightOffGround);

void ObjectHeightController::EachFrame() {
    Vector3 position = transform()->Position();
    transform()->SetPosition({position.x, position.y, position.y - heightOffGround});
}
