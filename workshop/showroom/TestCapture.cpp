/*
 * A press on the button starts a routine that shows the QR code, saves what the camera sees and
 * then puts the window back as it was. Beside it, a small mover keeps an object swinging,
 * independently of the capture.
 */
#include "engine/gfx/Camera.h"
#include "engine/gfx/Texture.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/RawImage.h"
#include "online/CaptureScreenUtil.h"
#include "online/GameSaveService.h"

// Takes a picture of the windows with a QR code on them: in the scene "services".
class TestCapture : public Component {
public:
    Ref<Button> m_BtnGenerate;
    Ref<Camera> m_UICamera;
    Ref<RawImage> m_RawImage;
    Ref<Label> m_TextPath;
    std::string address;  // in the code

    void WhenCreated() override { m_BtnGenerate->OnClick.Add<&TestCapture::OnBtnClick>(this); }

private:
    void OnBtnClick() { StartRoutine(CaptureAndSavePNG()); }

    Routine CaptureAndSavePNG() {
        m_RawImage->SetTexture(CaptureScreenUtil::EncodeQRCode(address, {300, 300}));
        m_RawImage->gameObject()->SetActive(true);
        m_BtnGenerate->gameObject()->SetActive(false);
        // The code has just been shown and the button hidden; without this wait the picture could
        // be taken before a frame with both changes is drawn.
        co_await FrameEnd();
        const std::string path = GameSaveService::Instnace()->GetSaveFilePath();
        if (CaptureScreenUtil::CaptureScreenAndSave(m_UICamera, {0, 0, 1920, 1080}, path)) {
            PlatformNativeUtil::ScanFile({path});
            Log::Message("截图保存完成！{0}", path);
            m_TextPath->SetText(path);
        }
        // Runs after a failed capture too, so the button can be pressed again; the path is shown
        // only on success.
        m_RawImage->gameObject()->SetActive(false);
        m_BtnGenerate->gameObject()->SetActive(true);
    }
};
CLASS(TestCapture, Component, m_BtnGenerate, m_UICamera, m_RawImage, m_TextPath, address);

// Goes to and fro, so that one sees which frame the picture shows.
class TestMove : public Component {
public:
    int m_Direction = 1;
    float m_Speed = 2;

    void EachFrame() override {
        constexpr float kTurn = 2;
        m_Time += Time::DeltaTime();
        // Turns after a little more than 2 seconds: at speed 2 it covers about 4 units and comes
        // back. The time beyond the limit is dropped.
        if (m_Time > kTurn) {
            m_Time = 0;
            // Any direction other than 1 turns into 1, so a start with -1 goes left first and then
            // swings as usual.
            m_Direction = m_Direction == 1 ? -1 : 1;
        }
        const float step = static_cast<float>(m_Direction) * m_Speed * Time::DeltaTime();
        transform()->SetLocalPosition(transform()->LocalPosition() + Vector3(step, 0, 0));
    }

private:
    float m_Time = 0;
};
CLASS(TestMove, Component, m_Direction, m_Speed);
