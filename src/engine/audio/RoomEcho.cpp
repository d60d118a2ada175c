/*
 * Makes reverb from eight delay lines that feed each other. Add sends each side through two
 * scatters into the lines, even ones for the left and odd ones for the right, and mixes what comes
 * out of them into stereo. SetRoom sets the lengths, the decay and the volume that Add glides to;
 * the lines keep their contents, so echoes of the last room ring on in the new one.
 */
#include "engine/audio/RoomEcho.h"

#include "engine/audio/Mixer.h"

namespace {
constexpr float kLengths[] = {0.0213f, 0.0257f, 0.0299f, 0.0331f, 0.0373f, 0.0409f, 0.0451f, 0.0497f};  // in seconds
constexpr float kScatters[2][2] = {{0.0047f, 0.0017f}, {0.0051f, 0.0019f}};
constexpr float kLargest = 2;
constexpr float kQuiet = 1e-5f;

size_t Frames(float seconds) { return std::max<size_t>(1, std::lround(seconds * Mixer::kRate)); }
}  // namespace

RoomEcho::RoomEcho() {
    // Long enough for the largest room, so that SetRoom never has to allocate.
    for (int i = 0; i < kWays; ++i) m_ways[i].line.resize(Frames(kLengths[i] * kLargest));
    for (int side = 0; side < 2; ++side)
        for (int i = 0; i < 2; ++i) m_scatters[side][i].line.resize(Frames(kScatters[side][i]));
    SetRoom({});
}

void RoomEcho::SetRoom(const AudioRoom& room) {
    m_room = room;
    float added = 0;  // what all echoes of a beat come to
    for (int i = 0; i < kWays; ++i) {
        const float seconds = kLengths[i] * std::clamp(room.Size, 0.2f, kLargest);
        m_ways[i].length = std::min(Frames(seconds), m_ways[i].line.size());
        // A smaller room shortens the way, and the old place could lie behind its new end.
        m_ways[i].place %= m_ways[i].length;
        // After room.Seconds an echo is down to a thousandth: a way of 0.05 seconds in a room of 1
        // second keeps about 0.71 each time, and 20 times that makes 0.001.
        m_ways[i].kept = Mathf::Pow(0.001f, seconds / std::max(room.Seconds, 0.05f));
        added += 0.5f / (1 - m_ways[i].kept * m_ways[i].kept);
    }
    // A long decay piles up more echoes; the root of their summed energy evens that out.
    m_aim = room.Volume / std::sqrt(added);
}

float RoomEcho::Scatter::Pass(float value) {
    constexpr float kShare = 0.6f;
    // Changes the timing but not the balance of tones: a beat of 1 comes out as -0.6, then 0.64,
    // then 0.384 and so on.
    const float past = line[place];
    const float now = value + past * kShare;
    line[place] = now;
    place = place + 1 == line.size() ? 0 : place + 1;
    return past - now * kShare;
}

void RoomEcho::Add(std::span<const float> heard, std::span<float> stereo) {
    constexpr float kSmoothing = 1 / (0.1f * Mixer::kRate);
    const bool isHeard = m_room.Volume > 0 && std::ranges::any_of(heard, [](float v) { return std::abs(v) > kQuiet; });
    m_silence = isHeard ? 0 : m_silence + heard.size() / 2;
    // By now the echoes have died away, so the work is saved, and the volume can jump unheard.
    if (m_silence > Frames(m_room.Seconds + 0.2f)) {
        m_volume = m_aim;
        return;
    }
    const float open = 1 - 0.8f * m_room.Dullness;
    for (size_t i = 0; i + 1 < heard.size(); i += 2) {
        m_volume += (m_aim - m_volume) * kSmoothing;
        const float in[] = {m_scatters[0][1].Pass(m_scatters[0][0].Pass(heard[i])),
                            m_scatters[1][1].Pass(m_scatters[1][0].Pass(heard[i + 1]))};
        std::array<float, kWays> echoes;
        float sum = 0;
        for (int way = 0; way < kWays; ++way) {
            Way& each = m_ways[way];
            each.damped += (each.line[each.place] - each.damped) * open;
            echoes[way] = each.damped;
            sum += each.damped;
        }
        stereo[i] += m_volume * (echoes[0] - echoes[2] + echoes[4] - echoes[6]);
        stereo[i + 1] += m_volume * (echoes[1] - echoes[3] + echoes[5] - echoes[7]);
        // Nothing gets lost or added while they are shared out.
        const float shared = sum * 2 / kWays;
        for (int way = 0; way < kWays; ++way) {
            Way& each = m_ways[way];
            // A lone echo of 1 makes shared 0.25: its own way gets -0.75 and the seven others 0.25
            // each, whose squares add up to 1 again.
            each.line[each.place] = in[way % 2] + (shared - echoes[way]) * each.kept;
            each.place = each.place + 1 == each.length ? 0 : each.place + 1;
        }
    }
}
