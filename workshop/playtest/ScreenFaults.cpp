/*
 * Reads what is on the screen at one moment and lists what a player would trip over: small or
 * cut-off texts, texts over each other, and buttons that are too small, covered or out of reach.
 * Labels, controls, the GUI kit's controls and touch controls are visited in turn; each adds its
 * faults at once, while shown texts are also gathered and compared in pairs at the end. Positions
 * are in pixels, and sizes are judged in millimetres if the screen's density is given.
 * InputScript::CheckScreen logs each fault as an error.
 */
#include "playtest/ScreenFaults.h"

#include <ranges>

#include "app/UIWindowBase.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/RenderTarget.h"
#include "engine/input/InputScript.h"
#include "engine/input/TouchControl.h"
#include "engine/input/TouchManager.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/ClipArea.h"
#include "engine/widgets/Control.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/SmallScreens.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvButton.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"

namespace {
constexpr float kCapitals = 9.0f / 16, kFontCapitals = 0.5f;  // of a line's height, in pixel art and in fonts
constexpr float kSlack = 2;                                   // pixels that nobody misses

// The component's name with at most two ancestors before it, such as Panel/Modes/Single, which is
// enough to find it without filling the report.
std::string PathOf(const Component& component) {
    std::string path = component.Name();
    int above = 2;
    for (const Transform* at = component.transform()->Parent(); at && above > 0; at = at->Parent(), --above)
        path = at->Name() + "/" + path;
    return path;
}

Rect ScreenRect() { return {0, 0, static_cast<float>(Display::Width()), static_cast<float>(Display::Height())}; }

// How much of a rectangle lies outside of another one, at its worst side.
float Excess(const Rect& inner, const Rect& outer) {
    // Positive if the inner one sticks out, negative if it has room on each side. For 10 to 110
    // within 0 to 100, the right side gives 10.
    return std::max({outer.Min().x - inner.Min().x, outer.Min().y - inner.Min().y, inner.Max().x - outer.Max().x,
                     inner.Max().y - outer.Max().y});
}
Rect Common(const Rect& a, const Rect& b) {
    // Rectangles that don't meet would get a negative size, so it is cut off at zero.
    const Vector2 min = Vector2::Max(a.Min(), b.Min()), max = Vector2::Min(a.Max(), b.Max());
    return {min, Vector2::Max(max - min, Vector2())};
}
// Overlaps of up to two pixels in either direction count as none, so neighbours that merely touch
// aren't reported.
bool IsEmpty(const Rect& rect) { return rect.width <= kSlack || rect.height <= kSlack; }

struct ShownText {
    const Component* owner;
    std::string text;
    Rect area;           // on the screen, in pixels
    const Object* page;  // texts of several lie over each other on purpose
};

// Good for one reading: Read moves the faults out and leaves the gathered texts behind, so a
// second call would compare old texts again.
class ScreenReader {
public:
    // At 254 dots per inch a millimetre has 10 pixels. Zero turns the measuring of sizes off, and
    // the other checks still run.
    explicit ScreenReader(int dotsPerInch) : m_pixelsPerMillimetre(static_cast<float>(dotsPerInch) / 25.4f) {}

    std::vector<std::string> Read() {
        for (Label* label : FindAll<Label>()) ReadLabel(*label);
        for (Control* control : FindAll<Control>()) CheckControl(*control);
        for (const Ref<qvControl>& control : qvControl::ActiveInstances())
            if (control && IsShown(*control)) ReadKitControl(*control);
        for (const Ref<TouchControl>& control : TouchManager::TouchControls())
            if (control) MeasureTouchControl(*control);
        // Has to come last, when the texts of both labels and kit controls are known.
        CompareTexts();
        return std::move(m_faults);
    }

private:
    void Report(std::string fault) { m_faults.push_back(std::move(fault)); }

    // --- In the hand ---

    void MeasureText(const Component& text, const std::string& shown, float capitals) {
        // In millimetres: at 10 pixels each, capitals below 22 pixels are reported.
        constexpr float kReadable = 2.2f;
        if (m_pixelsPerMillimetre > 0 && capitals < kReadable * m_pixelsPerMillimetre)
            Report(Format("{0}: '{1}' is {2:.1f} mm high", PathOf(text), shown, capitals / m_pixelsPerMillimetre));
    }
    void MeasureButton(const Component& button, const Rect& area, float thumb = 7) {
        // The shorter side decides, since a wide but flat button is still hard to hit. The usual 7
        // mm are 70 pixels at 254 dots per inch.
        const float side = std::min(area.width, area.height);
        if (m_pixelsPerMillimetre > 0 && side < thumb * m_pixelsPerMillimetre)
            Report(Format("{0} is {1:.1f} mm small", PathOf(button), side / m_pixelsPerMillimetre));
    }
    // Those are for fights, where thumbs are in a hurry.
    void MeasureTouchControl(const TouchControl& control) {
        constexpr float kThumb = 9;
        const Camera* camera = TouchManager::Instance() ? TouchManager::Instance()->touchCamera.Get() : nullptr;
        if (!camera || !camera->IsActive() || !control.IsActive()) return;
        const Rect area = control.WorldRect();
        // The control's area is in the world, so both corners go through the touch camera before
        // they are measured.
        const Vector2 start = camera->WorldToScreen(area.Min()), end = camera->WorldToScreen(area.Max());
        MeasureButton(control, Rect::FromMinMax(start, end), kThumb);
    }

    // --- Windows ---

    // From its canvas down to it; nothing while it isn't shown.
    static std::optional<WidgetSurroundings> SurroundingsOf(const LayoutRect& rect) {
        const Canvas* canvas = rect.RootCanvas();
        if (!canvas || !canvas->camera || !canvas->camera->IsActive() || !rect.IsActive()) return std::nullopt;
        // Collected from the rectangle upwards and applied in reverse, so that each branch works
        // on what those above it have left.
        std::vector<const Transform*> line;
        for (const Transform* at = rect.transform(); at; at = at->Parent()) {
            line.push_back(at);
            if (at == canvas->transform()) break;
        }
        WidgetSurroundings surroundings;
        for (const Transform* at : line | std::views::reverse)
            for (auto* branch : at->gameObject()->GetComponents<WidgetBranch>()) branch->Apply(surroundings);
        // What has nearly faded out counts as not shown, and so do the faint labels and images
        // below.
        if (!surroundings.isVisible || surroundings.tint.a < 0.1f) return std::nullopt;
        return surroundings;
    }

    // What a list has scrolled away is missing.
    static Rect Visible(const LayoutRect& rect, const Rect& area) {
        // Begins at the rectangle itself and narrows the area by each clip area above it, so
        // nested lists cut it down together. The result may have no width or height.
        Rect visible = area;
        for (const Transform* at = rect.transform(); at; at = at->Parent())
            if (at->gameObject()->GetComponent<ClipArea>())
                if (auto* clip = at->gameObject()->GetComponent<LayoutRect>())
                    if (std::optional<Rect> view = clip->ScreenArea()) visible = Common(visible, *view);
        return visible;
    }

    // Joins the areas of the label's lines into one, then checks its size, the screen's edge and
    // the box behind it, and keeps what is visible for CompareTexts.
    void ReadLabel(Label& label) {
        if (label.text.empty() || label.color.a < 0.1f || !SurroundingsOf(label)) return;
        std::optional<Rect> all, line;
        for (const Rect& part : label.AreasOf(0, label.text.size())) {
            const std::optional<Rect> area = label.ScreenAreaOf(part);
            if (!area || area->width <= 0) continue;
            // The first part with a width stands for the height of a line; the joined area would
            // make a text of several lines look large.
            if (!line) line = area;
            all = all ? Rect::FromMinMax(Vector2::Min(all->Min(), area->Min()), Vector2::Max(all->Max(), area->Max()))
                      : *area;
        }
        if (!all) return;
        // A text wholly off the screen is taken to be put away and isn't a fault; one partly on it
        // is checked.
        if (IsEmpty(Common(*all, ScreenRect()))) return;
        MeasureText(label, label.text, line->height * kFontCapitals);
        // Lists cut their texts off on purpose, so for these neither the screen's edge nor the box
        // is held against them.
        const bool isScrolled = label.gameObject()->GetComponentInParent<ClipArea>();
        if (!isScrolled && Excess(*all, ScreenRect()) > kSlack)
            Report(Format("{0}: '{1}' leaves the screen", PathOf(label), label.text));
        if (const Image* box = BoxOf(label); box && !isScrolled)
            if (const std::optional<Rect> room = box->ScreenArea()) {
                // Letters don't fill their lines.
                const Vector2 blank(0, line->height / 8);
                // Takes an eighth of a line off the top and the bottom: with lines of 32 pixels, 4
                // on each side. Without it, texts that fit to the eye would be reported for blank
                // space.
                const float excess = Excess({all->Min() + blank, all->Size() - blank * 2}, *room);
                if (excess > kSlack)
                    Report(Format("{0}: '{1}' sticks out of {2} by {3}", PathOf(label), label.text, PathOf(*box),
                                  static_cast<int>(excess)));
            }
        // Only the visible part is kept, or else entries scrolled out of a list would seem to lie
        // over what is beside it.
        const Rect visible = Visible(label, *all);
        if (!IsEmpty(visible))
            m_texts.push_back({&label, label.text, visible, label.gameObject()->GetComponentInParent<UIWindowBase>()});
    }

    // The nearest visible image, beginning with the label's own object, is taken as the box that
    // the text should fit into.
    static const Image* BoxOf(const Label& label) {
        for (const Transform* at = label.transform(); at; at = at->Parent())
            if (auto* image = at->gameObject()->GetComponent<Image>(); image && image->color.a > 0.1f) return image;
        return nullptr;
    }

    // On its ground, where fingers press it from beside it, too.
    static bool LiesInWindow(const Control& control) {
        // The search begins at the parent, so that the control's own image doesn't pass for the
        // ground.
        const Transform* above = control.transform()->Parent();
        const Image* ground = above ? above->gameObject()->GetComponentInParent<Image>() : nullptr;
        return ground && ground->takesPointers;
    }

    // Checks one usable control for size, the screen's edge and whether a pointer at the middle of
    // its visible part reaches it.
    void CheckControl(const Control& control) {
        const auto* rect = control.GetComponent<LayoutRect>();
        if (!rect || !control.IsInteractable() || !SurroundingsOf(*rect)) return;
        const std::optional<Rect> area = rect->ScreenArea();
        if (!area) return;
        const Rect visible = Visible(*rect, *area);
        // On 1600 by 900 pixels, controls with more than 1,008,000 visible pixels are skipped;
        // they would otherwise be reported as lying below the things on them.
        const float share = visible.width * visible.height / (ScreenRect().width * ScreenRect().height);
        if (IsEmpty(visible) || share > 0.7f) return;  // a screen that closes what lies on it
        const float reach = LiesInWindow(control) ? FingerReach() : 0;
        const bool isForMice = As<Scrollbar>(&control);  // fingers move the list itself
        // The whole area is measured, as one half scrolled away is no smaller for that. The reach
        // is added on both sides of each axis; the corner stays where it is, because just the size
        // is looked at.
        if (!isForMice) MeasureButton(control, {area->Min(), area->Size() + Vector2(reach, reach) * 2});
        if (Excess(visible, ScreenRect()) > kSlack)
            Report(Format("{0} lies beyond the screen's edge", PathOf(control)));
        // Tested at the middle of the visible part, since the middle of the whole may be scrolled
        // away.
        const std::vector<Widget*> widgets = Canvas::WidgetsAt(visible.Center());
        if (widgets.empty()) return Report(Format("{0} takes no pointer", PathOf(control)));
        // Goes from the front to the back until it meets a widget of the control. One before it
        // that covers its whole visible area is taken for a window on top and ends the check
        // without a fault; a smaller one over the middle is let by here and reported after the
        // loop.
        for (const Widget* widget : widgets) {
            if (widget->transform()->IsChildOf(control.transform())) break;
            const std::optional<Rect> cover = widget->ScreenArea();
            if (cover && Excess(visible, *cover) <= kSlack) return;  // a window before it
        }
        if (!widgets.front()->transform()->IsChildOf(control.transform()))
            Report(Format("{0} lies below {1}", PathOf(control), PathOf(*widgets.front())));
    }

    // --- The GUI kit ---

    static bool IsShown(const qvControl& control) {
        // The helpers below use the manager and its camera without asking, so a control must pass
        // here before ReadKitControl sees it.
        const qvGUIManager* manager = control.GetManager();
        return control.IsActive() && control.IsVisible() && !control.IsControlClipped() &&
               control.CalculateOpacity() > 0.1f && manager && manager->IsActive() && manager->renderCamera &&
               manager->renderCamera->IsActive();
    }

    void ReadKitControl(qvControl& control) {
        // A label may grow with its text in width or height, and what grows can't overflow. A
        // button may grow in width, but its height is held to the text.
        if (auto* label = As<qvLabel>(&control)) ReadKitText(*label, label->autoSize, label->AutoHeight());
        if (auto* button = As<qvButton>(&control)) {
            ReadKitText(*button, button->autoSize, false);
            CheckKitButton(*button);
        }
    }

    // Measures the text again with the control's own font and settings, compares that with the
    // room inside the padding, then works out where the text lies on the screen.
    template <class Text>
    void ReadKitText(Text& control, bool followsWidth, bool followsHeight) {
        if (control.text.empty() || !control.Font() || !control.Font()->IsValid()) return;
        const Vector2 room = control.Size() - Vector2(control.padding.horizontal(), control.padding.vertical());
        Ref<qvFontRendererBase> renderer = control.Font()->ObtainRenderer();
        // Without a limit the renderer tells what the text needs, not what was left after cutting.
        // With word wrap the width is limited, so that too much text shows up as height.
        renderer->MaxSize = qvFontRendererBase::kEndless;
        if (control.wordWrap) renderer->MaxSize.x = room.x;
        renderer->WordWrap = control.wordWrap;
        renderer->MultiLine = true;
        const float scaleOfText =
            control.textScale * qvFontRendererBase::ScaleOf(&control, control.textScaleMode, 0, control.textScale);
        renderer->TextScale = scaleOfText;
        renderer->ProcessMarkup = true;
        renderer->SpriteAtlas = control.Atlas();
        const Vector2 needed = renderer->MeasureString(control.text);
        // The height of one line in the control's own units. It serves as the least room allowed
        // for below, and a third of it as tolerance: a room of 40 with lines of 30 takes up to 50.
        const float line = scaleOfText * static_cast<float>(control.Font()->LineHeight());
        if (!followsWidth && needed.x > room.x + kSlack)
            Report(Format("{0}: '{1}' is {2} wide in {3}", PathOf(control), control.text, needed.x, room.x));
        // The last line may have less room below its letters.
        if (!followsWidth && !followsHeight && needed.y > std::max(room.y, line) + line / 3)
            Report(Format("{0}: '{1}' is {2} high in {3}", PathOf(control), control.text, needed.y, room.y));

        // Pixels for each unit of the control; a control without width falls back to 1 to avoid a
        // division by zero.
        const Rect whole = control.GetScreenRect();
        const float scale = control.Width() > 0 ? whole.width / control.Width() : 1;
        // Text that needs more than the room is counted as filling it, so the gap below doesn't
        // turn negative.
        const Vector2 size = Vector2::Min(needed, room) * scale;
        const Vector2 start = whole.Min() + Vector2(control.padding.left, control.padding.top) * scale;
        const Vector2 gap = room * scale - size;
        const TextAlignment align = control.TextAlignment();
        const qvVerticalAlignment upright = control.VerticalAlignment();
        // The share of the free space that goes before the text: with 40 pixels left over, centred
        // text begins 20 further on and right-aligned text 40.
        const float across = align == TextAlignment::Center ? 0.5f : align == TextAlignment::Right ? 1 : 0;
        const float down = upright == qvVerticalAlignment::Middle   ? 0.5f
                           : upright == qvVerticalAlignment::Bottom ? 1
                                                                    : 0;
        Rect area(start + Vector2(gap.x * across, gap.y * down), size);
        // Texts on a page have positions in the page's picture, which can't be compared with the
        // screen's edges.
        if (!IsOnPage(control) && IsEmpty(Common(area, ScreenRect()))) return;
        if (!IsOnPage(control) && !IsClipped(control) && Excess(area, ScreenRect()) > kSlack)
            Report(Format("{0}: '{1}' leaves the screen", PathOf(control), control.text));
        // Measured as the player sees it: a line of 32 pixels has capitals of 18, and of 36 if the
        // page is shown at twice its size.
        MeasureText(control, control.text, line * scale * kCapitals * ScaleOfPage(control));
        // Letters don't fill their lines.
        area = {area.Min() + Vector2(0, area.height * 0.15f), Vector2(area.width, area.height * 0.7f)};
        // Clipped texts are left out, since their area here isn't cut down to what is visible. The
        // manager serves as the page, so texts of different managers aren't compared.
        if (!IsClipped(control)) m_texts.push_back({&control, control.text, area, control.GetManager()});
    }

    // On a page that is a picture for others.
    static bool IsOnPage(const qvControl& control) { return control.GetManager()->renderCamera->target != nullptr; }

    // On the screen, which each page fills from top to bottom.
    static float ScaleOfPage(const qvControl& control) {
        // A page 540 pixels high on a screen of 1080 is shown at twice its size.
        const auto& page = control.GetManager()->renderCamera->target;
        return page ? static_cast<float>(Display::Height()) / static_cast<float>(page->Height()) : 1;
    }

    // Asks the ancestors alone; a control that clips its own children isn't clipped by that.
    static bool IsClipped(const qvControl& control) {
        for (const qvControl* at = control.Parent(); at; at = at->Parent())
            if (at->clipChildren) return true;
        return false;
    }

    // Checks whether a click on the button's middle arrives, and whether it is large enough for a
    // finger.
    void CheckKitButton(qvButton& button) {
        // While a modal control is open, buttons outside of it are meant to be out of reach and
        // aren't checked.
        const qvControl* modal = qvGUIManager::GetModalControl();
        if (!button.IsEnabled() || !button.IsInteractive() || (modal && !modal->Contains(&button)) || IsClipped(button))
            return;
        qvGUIManager* manager = button.GetManager();
        const Vector2 middle = manager->renderCamera->WorldToScreen(button.GetCenter());
        const bool isPage = IsOnPage(button);
        if (!isPage && Excess(button.GetScreenRect(), ScreenRect()) > kSlack)
            Report(Format("{0} lies beyond the screen's edge", PathOf(button)));
        // On a page the middle is a position in its picture, so its own manager is asked; on the
        // screen the managers are tested together, as one may cover another.
        const qvControl* hit = isPage ? manager->HitTest(middle) : qvGUIManager::HitTestAll(middle);
        if (!hit || !(hit == &button || button.Contains(hit)))
            Report(Format("{0} lies below {1}", PathOf(button), hit ? PathOf(*hit) : "nothing that takes a click"));
        const Rect area = button.GetScreenRect();
        // The hot zone may be larger or smaller than the picture, and it is what a finger has to
        // hit.
        MeasureButton(button, {area.Min(), area.Size() * button.HotZoneScale() * ScaleOfPage(button)});
        // The widgets are looked up by screen position, which the middle of a button on a page is
        // not.
        if (isPage) return;
        if (const Widget* widget = Canvas::WidgetAt(middle))
            Report(Format("{0} lies below the window's {1}", PathOf(button), PathOf(*widget)));
    }

    // --- All of them ---

    void CompareTexts() {
        // Compares each text with those before it, so a pair is reported once and no text is
        // compared with itself.
        for (size_t i = 0; i < m_texts.size(); ++i)
            for (size_t other = 0; other < i; ++other) {
                const ShownText &a = m_texts[i], &b = m_texts[other];
                // Labels outside of any window share an empty page and so are compared with each
                // other.
                if (a.page == b.page && !IsEmpty(Common(a.area, b.area)))
                    Report(Format("{0}: '{1}' lies over '{2}' of {3}", PathOf(*a.owner), a.text, b.text,
                                  PathOf(*b.owner)));
            }
    }

    float m_pixelsPerMillimetre;  // 0 for any size
    std::vector<ShownText> m_texts;
    std::vector<std::string> m_faults;
};

// Assigned at startup, so that a script can ask for the check without knowing of this code.
const bool s_checksScreens = (
    InputScript::CheckScreen =
        [](int dotsPerInch) {
            for (const std::string& fault : FindScreenFaults(dotsPerInch)) Log::Error("On the screen: {0}", fault);
        },
    true);
}  // namespace

// A new reader for each call, so nothing is carried over from an earlier screen.
std::vector<std::string> FindScreenFaults(int dotsPerInch) { return ScreenReader(dotsPerInch).Read(); }
