
// Keeps its object at the depth of its place and height.
class ObjectHeightController : public Component {
public:
    float heightOffGround = 0.5f;

    void EachFrame() override;
};

CLASS(ObjectHeightController, Component, heightOffGround);

void ObjectHeightController::EachFrame() {
    Vector3 position = transform()->Position();
    transform()->SetPosition({position.x, position.y, position.y - heightOffGround});
}
