#include "engine/Core.h"

// Keeps something that hangs on a gun from sinking below the ground.
class GunAttachmentUnbreaker : public Component {
public:
    void EachFrame() override {
        Vector3 position = transform()->Position();
        if (position.y < 0) transform()->SetPosition({position.x, -position.y, position.z});
    }
};
CLASS(GunAttachmentUnbreaker, Component);
