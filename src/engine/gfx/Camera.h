#pragma once
#include "engine/gfx/Layers.h"
#include "engine/gfx/RenderTarget.h"
#include "engine/math/Matrix4.h"
#include "engine/math/Ray.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

class Material;
class Renderer;
class Shader;
struct Bounds;
struct PixelArea;

// Which shader draws something, in the order in which all is drawn; none leaves it out.
using ShaderChoice = std::function<const Shader*(const Renderer& renderer, const Material& material)>;

ENUM(CameraClearFlags, SolidColor = 2, Depth = 3, Nothing = 4);

// Draws what lies before its object, along the object's forward axis. Enabled cameras draw once a frame, from the
// lowest depth to the highest; any can be rendered by hand as well.
//
// Points on the screen are pixels from its lower left corner, points in the viewport 0 to 1 within the camera's
// rectangle; z is the distance before the camera.
class Camera : public Component {
public:
    bool isOrthographic = true;
    float orthographicSize = 5;  // half the height of the view
    float fieldOfView = 60;      // in degrees, from bottom to top
    float nearClip = 0.3f;
    float farClip = 1000;
    Rect rect = {0, 0, 1, 1};  // the part of the target that it draws into
    float depth = 0;
    int cullingMask = Layers::kAll;
    CameraClearFlags clearFlags = CameraClearFlags::SolidColor;
    Color backgroundColor = Color::Black();
    Ref<RenderTarget> target;       // none: the screen
    Ref<RenderTarget> depthTarget;  // whose depth is used instead of the target's own; of the same size

    // Draws now, with the image steps on the camera's object.
    void Render();
    // Draws all that is in view with this shader in place of the materials' own, which keep their values.
    void RenderWith(Shader* shader);
    void RenderWith(const ShaderChoice& choose);
    // For an image step that does the work of all steps after it: draws the picture where the camera shows it, into
    // this part of its target.
    void FinishPicture(const std::function<void(RenderTarget* target, const PixelArea& part)>& draw);
    // Takes over every setting, the place in the world included.
    void CopyFrom(const Camera* other);

    int PixelWidth() const { return static_cast<int>(PixelRect().width); }
    int PixelHeight() const { return static_cast<int>(PixelRect().height); }
    // Within the target.
    Rect PixelRect() const;
    // Width by height: that of the rectangle, until one is set. 0 returns to it.
    float Aspect() const;
    void SetAspect(float aspect) { m_aspect = aspect; }

    Vector3 WorldToViewport(Vector3 point) const;
    Vector3 ViewportToWorld(Vector3 point) const;
    Vector3 WorldToScreen(Vector3 point) const { return ViewportToScreen(WorldToViewport(point)); }
    Vector3 ScreenToWorld(Vector3 point) const { return ViewportToWorld(ScreenToViewport(point)); }
    Vector3 ViewportToScreen(Vector3 point) const;
    Vector3 ScreenToViewport(Vector3 point) const;
    // Starts at the near plane.
    Ray ViewportToRay(Vector3 point) const;
    Ray ScreenToRay(Vector3 point) const { return ViewportToRay(ScreenToViewport(point)); }

    // Whether any of it lies in view.
    bool Sees(const Bounds& bounds) const;
    // Whether there is anything in view on these layers.
    bool SeesLayers(int layers) const;

    // The engine's: every enabled camera once.
    static void RenderAll();

    Matrix4 WorldToCamera() const;
    Matrix4 Projection() const;

    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    RenderTarget* Target() const { return target ? target.Get() : RenderTarget::Screen(); }
    void Draw(RenderTarget* into, const PixelArea& area, const ShaderChoice& choose = {});
    std::vector<Component*> ImageSteps() const;
    void DrawWithSteps(const std::vector<Component*>& steps, const PixelArea& area);

    float m_aspect = 0;
    bool m_isPictureFinished = false;  // before the last step
};
