/*
 * Takes the marks of moving ranges out of a text and gives the characters in those ranges offsets
 * that change with time. PreprocessWoobleSignifiers stores the ranges and shifts them to fit the
 * formatted text; MoveCharacters then sizes the buffers by that text, advances a clock per
 * character and asks for a new layout. Ranges, clocks and offsets are all indexed by characters of
 * the formatted text.
 */
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/text/Utf8.h"
#include "run/Foyer.h"
#include "text/spkTextMesh.h"

// --- Marks ---

static spkTextMeshWoobleStyle StyleOf(char32_t letter) {
    using Style = spkTextMeshWoobleStyle;
    switch (letter) {
        case 's': return Style::SIMULTANEOUS;
        case 'j': return Style::RANDOM_JITTER;
        case 'r': return Style::RANDOM_SEQUENTIAL;
        case 'b': return Style::SEQUENTIAL_RAINBOW;
        default: return Style::SEQUENTIAL;
    }
}

std::u32string spkTextMesh::StripWoobles(std::u32string text, std::vector<WoobleRange>* ranges) {
    constexpr size_t kMarkLength = 4, kEndMarkLength = 3;
    for (size_t start = text.find(U"{w"); start != std::u32string::npos; start = text.find(U"{w", start)) {
        bool isMark = start + kMarkLength <= text.size() && text[start + 3] == '}';
        size_t end = isMark ? text.find(U"{w", start + 1) : std::u32string::npos;
        if (end == std::u32string::npos) {
            // Without a closing mark the text stays as written. The step forward is needed, or the
            // search would find the same place forever.
            ++start;
            continue;
        }
        WoobleStyle style = StyleOf(text[start + 2]);
        // The later mark goes first, so that start still holds for the earlier one. In "a
        // {wq}bouncing{w} word" start is 2 and end 14; with both marks gone the range is 2 to 9.
        text.erase(end, kEndMarkLength);
        text.erase(start, kMarkLength);
        int last = static_cast<int>(end - kMarkLength) - 1;
        // An empty range such as {wq}{w} loses its marks but is not stored, since last falls
        // before start.
        if (ranges && last >= static_cast<int>(start)) ranges->push_back({static_cast<int>(start), last, style});
    }
    return text;
}

std::string spkTextMesh::GetStrippedWoobleString(const std::string& text) const {
    return Utf8::FromCharacters(StripWoobles(Utf8::ToCharacters(text), nullptr));
}

std::string spkTextMesh::PreprocessWoobleSignifiers(const std::string& text) {
    m_woobles.clear();
    std::u32string stripped = StripWoobles(Utf8::ToCharacters(text), &m_woobles);
    if (FindFont()) {
        m_fontInst->Request(stripped);
        // Each call shifts what lies at or after one place: with place 5 a range 2 to 9 becomes 2
        // to 10, with place 1 it becomes 3 to 10.
        m_formattedText = spkTextGeomGen(data, *m_fontInst).FormatText(stripped, [this](int place) {
            for (WoobleRange& range : m_woobles) {
                range.start += range.start >= place;
                range.end += range.end >= place;
            }
        });
    }
    return Utf8::FromCharacters(stripped);
}

// --- Movement ---

void spkTextMesh::InitWooblyTextBuffers() {
    // MoveCharacters comes here each time, so this return keeps the running clocks from being set
    // back.
    if (m_woobleBuffer.size() == m_formattedText.size()) return;
    m_woobleBuffer.resize(m_formattedText.size());
    m_woobleTimes.resize(m_formattedText.size());
    m_woobleRainbowBuffer.resize(m_formattedText.size());
    int scrambled = 0;
    for (auto [start, end, style] : m_woobles) {
        if (style == WoobleStyle::SIMULTANEOUS) continue;
        int count = end - start + 1, step = (end - start) / 2 + 1;
        bool isScrambled = style == WoobleStyle::RANDOM_JITTER || style == WoobleStyle::RANDOM_SEQUENTIAL;
        for (int i = 0; i < count; ++i) {
            int turn = isScrambled ? scrambled : i;
            // Eight scrambled characters have a step of 4 and take the turns 0, 4, 1, 5, 2, 6, 3,
            // 0. The max keeps a range of one character from dividing by zero.
            if (isScrambled) scrambled = (scrambled + step) % std::max(1, end - start);
            if (start + i >= static_cast<int>(m_woobleTimes.size())) continue;
            // A clock below zero is a wait: turn 4 of 8 starts at -0.5 and, at three units a
            // second, rests for a sixth of a second.
            m_woobleTimes[start + i] = -static_cast<float>(turn) / static_cast<float>(count);
            m_woobleRainbowBuffer[start + i] = style == WoobleStyle::SEQUENTIAL_RAINBOW;
        }
    }
}

void spkTextMesh::UpdateRainbowStatus() {
    if (Foyer::DoIntroSequence) return;
    bool hasRainbow = std::ranges::any_of(m_woobleRainbowBuffer, [](uint8_t isRainbow) { return isRainbow; });
    data.color = hasRainbow ? Color::White() : Color::Black();
}

void spkTextMesh::MoveCharacters() {
    InitWooblyTextBuffers();
    for (const WoobleRange& range : m_woobles) {
        for (int i = range.start; i <= range.end && i < static_cast<int>(m_woobleTimes.size()); ++i) {
            float& time = m_woobleTimes[i];
            time += OrvikTime::DeltaTime() * 3;
            if (range.style == WoobleStyle::RANDOM_JITTER) {
                Jitter(range, i);
            } else {
                float height = OrvikMathCollege::HermiteInterpolation(Mathf::PingPong(time, 1)) * 0.25f - 0.0625f;
                m_woobleBuffer[i] = time < 0 ? Vector2() : Vector2(0, height);
            }
        }
    }
    NoteChange(UpdateText);
}

// One character after the other jumps aside, and the one before it back.
void spkTextMesh::Jitter(const WoobleRange& range, int place) {
    if (m_woobleTimes[place] <= 1) return;
    m_woobleTimes[place] -= 1;
    float angle = Random::Range(0.0f, 2 * Mathf::PI);
    Vector2 aside = OrvikUtility::GetMajorAxis(Vector2(Mathf::Cos(angle), Mathf::Sin(angle))) / 32;
    m_woobleBuffer[place] = {std::abs(aside.x), aside.y};
    int before = place == range.start ? range.end : place - 1;
    // A range of one character is its own neighbour and would otherwise take back its jump at
    // once.
    if (before != place && before < static_cast<int>(m_woobleBuffer.size())) m_woobleBuffer[before] = {};
}
