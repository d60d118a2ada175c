/*
 * Plays a Vorbis file out of memory, as a loop without a seam. The library fetches packed bytes
 * through the three callbacks, which share m_byte as their place; UnpackMore appends what it
 * decodes to m_unpacked, and ReadWithin copies from there. Places are in frames after the lead-in,
 * while the buffers hold single values, hence the many factors of channels.
 */
#include "engine/audio/VorbisStream.h"

#include <iterator>
#include <sstream>

#include "engine/content/AssetLoader.h"

// The next part of a sound begins so many frames before the end of the last one, or fewer.
static constexpr ptrdiff_t kOverlap = 8;

VorbisStream::VorbisStream(KeptBytes packed, std::string_view fileName) : m_packed(std::move(packed)) {
    // The library keeps this pointer for its callbacks, so the object must stay where it is.
    // Nothing needs closing, as the bytes are a member.
    if (ov_open_callbacks(this, &m_file, nullptr, 0, {&ReadBytes, &SeekByte, nullptr, &TellByte}) != 0)
        throw DataError{Format("{0}: this is no Vorbis file", fileName)};
    const vorbis_info& info = *ov_info(&m_file, -1);
    rate = static_cast<int>(info.rate);
    channels = info.channels;
    const ptrdiff_t all = ov_pcm_total(&m_file, -1);
    // A missing comment counts as 0. With LEAD_IN 1000, a file of 101000 frames has a length of
    // 100000.
    m_leadInLength = std::clamp<ptrdiff_t>(std::atoi(Comment("LEAD_IN").c_str()), 0, all / 2);
    length = all - m_leadInLength;
    phrases.length = std::atof(Comment("PHRASE").c_str());
    phrases.openings = Numbers("OPENINGS");
    phrases.ends = Numbers("ENDS");
}

VorbisStream::~VorbisStream() { ov_clear(&m_file); }

std::string VorbisStream::Comment(const char* name) {
    const char* text = vorbis_comment_query(ov_comment(&m_file, -1), const_cast<char*>(name), 0);
    return text ? text : "";
}

std::vector<int> VorbisStream::Numbers(const char* name) {
    std::istringstream text(Comment(name));
    return {std::istream_iterator<int>(text), {}};
}

void VorbisStream::ReadWithin(ptrdiff_t start, std::span<int16_t> to) {
    // The way from what is unpacked, across the end of a loop, too.
    ptrdiff_t skipped = (start - m_start + length) % length;
    // With a length of 1000, m_start 990 and start 5, 15 frames are skipped. A start before
    // m_start comes out as a long way round, which mostly means a seek.
    if (m_next < 0 || skipped * channels > std::ssize(m_unpacked)) {
        GoTo(start);
        skipped = 0;
    }
    const ptrdiff_t end = skipped * channels + std::ssize(to);
    while (std::ssize(m_unpacked) < end) UnpackMore();
    std::copy_n(m_unpacked.begin() + skipped * channels, to.size(), to.begin());

    // The last 8 frames stay, as the next part may begin with them: after 512 frames from m_start
    // on, 504 are dropped.
    const ptrdiff_t done = std::max<ptrdiff_t>(end / channels - kOverlap, 0);
    m_unpacked.erase(m_unpacked.begin(), m_unpacked.begin() + done * channels);
    m_start = (m_start + done) % length;
}

void VorbisStream::GoTo(ptrdiff_t start) {
    // Must come before the seek, while the decoder still stands at the beginning of the file.
    if (m_next < 0) ReadLeadIn();
    m_unpacked.clear();
    m_start = m_next = start;
    ov_pcm_seek(&m_file, m_leadInLength + start);
}

void VorbisStream::ReadLeadIn() {
    while (std::ssize(m_leadIn) < m_leadInLength * channels && UnpackTo(m_leadIn)) {
    }
    // Cuts off what the last block had too much, or fills up with silence if the file was too
    // short.
    m_leadIn.resize(m_leadInLength * channels);
}

void VorbisStream::UnpackMore() {
    // The loop goes on behind the lead-in, which is never played by itself.
    if (m_next == length) {
        m_next = 0;
        ov_pcm_seek(&m_file, m_leadInLength);
    }
    const size_t before = m_unpacked.size();
    // What is missing in a damaged file is silent.
    if (!UnpackTo(m_unpacked)) m_unpacked.resize(before + (length - m_next) * channels);
    const size_t most = before + (length - m_next) * channels;
    if (m_unpacked.size() > most) m_unpacked.resize(most);
    std::span<int16_t> added = std::span(m_unpacked).subspan(before);
    // Needs m_next as the place of the first added frame, so it comes before the step onward.
    FadeOver(added, m_next, m_leadIn);
    m_next += std::ssize(added) / channels;
}

bool VorbisStream::UnpackTo(std::vector<int16_t>& values) {
    std::array<int16_t, 4096> block;
    int section = 0;
    // Asks for signed 16-bit values, lowest byte first. The result is in bytes; 0 is the end and a
    // negative one an error, and both count as the end here.
    const long size = ov_read(&m_file, reinterpret_cast<char*>(block.data()), sizeof block, 0, 2, 1, &section);
    if (size <= 0) return false;
    values.insert(values.end(), block.begin(), block.begin() + size / static_cast<long>(sizeof block[0]));
    return true;
}

size_t VorbisStream::ReadBytes(void* to, size_t size, size_t count, void* source) {
    auto& self = *static_cast<VorbisStream*>(source);
    // Copies less near the end. The place never exceeds the size, which copy would answer with an
    // exception; SeekByte sees to that.
    size_t read = self.m_packed.View().copy(static_cast<char*>(to), size * count, self.m_byte);
    self.m_byte += read;
    return read / size;
}

int VorbisStream::SeekByte(void* source, ogg_int64_t offset, int from) {
    auto& self = *static_cast<VorbisStream*>(source);
    const auto size = static_cast<ogg_int64_t>(self.m_packed.View().size());
    ogg_int64_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? static_cast<ogg_int64_t>(self.m_byte) : size;
    // A refused seek leaves the place as it was.
    if (start + offset < 0 || start + offset > size) return -1;
    self.m_byte = start + offset;
    return 0;
}

long VorbisStream::TellByte(void* source) { return static_cast<long>(static_cast<VorbisStream*>(source)->m_byte); }
