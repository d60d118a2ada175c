/*
 * Measures what a window of 300 widgets costs per frame: left alone, with one text or icon
 * changing, with a scrolling list, and when a point is tested for the widget under it. Window
 * builds the scene in its constructor and clears it in its destructor, so a benchmark keeps one
 * alive for as long as its frames run. RunFrames gives the simple cases a common loop of one
 * change and one frame, while the draw call case submits meshes of a matching size for comparison.
 */
#include <benchmark/benchmark.h>

#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/Sprite.h"
#include "engine/scene/FrameLoop.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollList.h"

namespace {
constexpr int kRows = 75;  // of four widgets

// A window as large as any of the game's: rows with a panel, an icon and two texts.
struct Window {
    Canvas* canvas = nullptr;
    std::vector<Label*> labels;
    Image* icon = nullptr;

    Window() {
        FrameLoop::Reset();
        Display::Open({.kind = DisplayKind::Offscreen, .width = 64, .height = 36});  // the pixels don't count here
        GameObject* object = GameObject::Create("Canvas");
        // The object is inactive while the canvas is added, so the canvas already has its camera
        // when it first becomes active.
        object->SetActive(false);
        canvas = object->AddComponent<Canvas>();
        canvas->camera = GameObject::Create("Camera")->AddComponent<Camera>();
        object->SetActive(true);
        auto panel = New<Sprite>(New<Texture>(32, 32, Color32(90, 90, 90)));
        // Eight pixels on each side of a 32 pixel texture leave a middle of 16 by 16 to stretch in
        // sliced mode.
        panel->border = {8, 8, 8, 8};
        for (int i = 0; i < kRows; ++i) AddRow(panel, i);
        FrameLoop::RunFrame();
    }
    ~Window() {
        // The scene goes first, while the display it was drawn to is still open.
        FrameLoop::Reset();
        Display::Close();
    }

private:
    template <class T>
    T* Add(Transform* parent, Vector2 position, Vector2 size) {
        T* widget = GameObject::Create("Widget", parent)->AddComponent<T>();
        widget->SetAnchoredPosition(position);
        widget->SetSize(size);
        return widget;
    }
    void AddRow(Sprite* panel, int number) {
        Vector2 place(static_cast<float>(number % 5) * 300 - 600, static_cast<float>(number / 5) * 60 - 450);
        auto* row = Add<Image>(canvas->transform(), place, {280, 50});
        row->SetSprite(panel);
        row->SetMode(ImageMode::Sliced);
        // Each row overwrites this pointer, so after the constructor it is the icon of the last
        // row.
        icon = Add<Image>(row->transform(), {-110, 0}, {40, 40});
        icon->SetSprite(panel);
        for (float x : {-20.0f, 70.0f}) {
            labels.push_back(Add<Label>(row->transform(), {x, 0}, {90, 40}));
            labels.back()->SetFontSize(20);
            labels.back()->SetText("Guest 12");
        }
    }
};

class Rows : public Component, public IScrollListDelegate {
public:
    int count = 0;
    Ref<ScrollCell> row;

    int GetNumberOfCells(ScrollList*) override { return count; }
    float GetCellViewSize(ScrollList*, int) override { return 50; }
    ScrollCell* GetCellView(ScrollList* list, int dataIndex, int) override {
        // The cell comes from the list, with row as its pattern. Its text is set at each request,
        // so it shows the right index whatever it held before.
        ScrollCell* cell = list->TakeCell(row.Get());
        cell->GetComponent<Label>()->SetText(std::to_string(dataIndex));
        return cell;
    }
};
CLASS(Rows, Component, row);

// The window is built before the loop and so isn't timed. The change is timed along with its
// frame, and gets 1, 2, 3 and so on as its number.
void RunFrames(benchmark::State& state, const std::function<void(Window&, int)>& change) {
    Window window;
    int frame = 0;
    for (auto _ : state) {
        change(window, ++frame);
        FrameLoop::RunFrame();
    }
}

void BM_UnchangedWindow(benchmark::State& state) {
    RunFrames(state, [](Window&, int) {});
}
BENCHMARK(BM_UnchangedWindow)->UseRealTime();

// The draw calls of that window without the window: its vertices in two meshes.
void BM_ItsDrawCalls(benchmark::State& state) {
    Window window;
    // The camera has an object of its own outside the canvas, so it stays for the meshes.
    window.canvas->gameObject()->Destroy();
    auto material = New<Material>(Shader::Find("Engine/Sprite"));
    // A row has nine quads for the sliced panel and one for the icon, 40 vertices, and two texts
    // of eight characters, 16 quads. That makes 3000 and 4800 vertices.
    for (int vertices : {kRows * 40, kRows * 16 * 4}) {
        auto* renderer = GameObject::Create("Mesh")->AddComponent<MeshRenderer>();
        renderer->sharedMaterials = {material};
        renderer->mesh = New<Mesh>();
        renderer->mesh->SetVertices(std::vector<Vector3>(vertices, Vector3(0, 0, 10)));
        std::vector<int> triangles;
        // Every four vertices become two triangles that share an edge: those from 4 on give 4, 5,
        // 6 and 6, 5, 7. All vertices lie at one point, so the triangles cover no area.
        for (int i = 0; i < vertices; i += 4)
            for (int corner : {0, 1, 2, 2, 1, 3}) triangles.push_back(i + corner);
        renderer->mesh->SetTriangles(triangles);
    }
    for (auto _ : state) FrameLoop::RunFrame();
}
BENCHMARK(BM_ItsDrawCalls)->UseRealTime();

void BM_OneTextChanges(benchmark::State& state) {
    // The number differs in every frame, so the text is never the same twice running. Label 7 is
    // the second text of row 3.
    RunFrames(state, [](Window& window, int frame) { window.labels[7]->SetText(std::to_string(frame)); });
}
BENCHMARK(BM_OneTextChanges)->UseRealTime();

void BM_OneIconTurns(benchmark::State& state) {
    RunFrames(state, [](Window& window, int) { window.icon->transform()->Rotate(0, 0, 1); });
}
BENCHMARK(BM_OneIconTurns)->UseRealTime();

// By a tenth of a row each frame; the argument is the number of rows.
void BM_ScrolledList(benchmark::State& state) {
    Window window;
    auto* rows = window.canvas->gameObject()->AddComponent<Rows>();
    rows->count = static_cast<int>(state.range(0));
    rows->row = GameObject::Create("Row", window.canvas->transform())->AddComponent<ScrollCell>();
    rows->row->gameObject()->AddComponent<Label>();
    auto* list = GameObject::Create("List", window.canvas->transform())->AddComponent<ScrollList>();
    list->gameObject()->AddComponent<Image>()->SetSize({400, 500});
    list->SetDelegate(rows);
    list->ReloadData();
    int frame = 0;
    for (auto _ : state) {
        // The offset runs from 5 to 495 and then starts again at 0. Twenty rows are 1000 high and
        // the list 500, so even the short list can scroll that far.
        list->SetOffset({0, static_cast<float>(++frame % 100) * 5});
        FrameLoop::RunFrame();
    }
}
BENCHMARK(BM_ScrolledList)->Arg(20)->Arg(10000)->UseRealTime();

void BM_PointerHit(benchmark::State& state) {
    Window window;
    // No frame runs here, so each test meets the widgets as the constructor's single frame left
    // them.
    for (auto _ : state) benchmark::DoNotOptimize(Canvas::WidgetAt({1, 1}));
}
BENCHMARK(BM_PointerHit);
}  // namespace
