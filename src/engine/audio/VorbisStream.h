#pragma once
#include <vorbis/vorbisfile.h>

#include <string>

#include "engine/audio/AudioSource.h"
#include "engine/content/KeptBytes.h"

// Unpacks a Vorbis file bit by bit while it plays, for one voice. Throws DataError when the file is damaged.
//
// Packing changes a sound a little, so that the end of a loop wouldn't quite meet its beginning. Loops therefore begin
// with a second record of their ends, to which the end fades over here. The file's comments tell how long it is
// (LEAD_IN), how long the phrases of music are (PHRASE), and which of them can open it (OPENINGS) or end it (ENDS).
class VorbisStream : public AudioSource {
public:
    VorbisStream(KeptBytes packed, std::string_view fileName);
    ~VorbisStream() override;
    VorbisStream(const VorbisStream&) = delete;

protected:
    void ReadWithin(ptrdiff_t start, std::span<int16_t> to) override;

private:
    std::string Comment(const char* name);
    std::vector<int> Numbers(const char* name);
    void GoTo(ptrdiff_t start);
    void UnpackMore();
    // False at the end of the file.
    bool UnpackTo(std::vector<int16_t>& values);
    void ReadLeadIn();

    static size_t ReadBytes(void* to, size_t size, size_t count, void* source);
    static int SeekByte(void* source, ogg_int64_t offset, int from);
    static long TellByte(void* source);

    KeptBytes m_packed;
    size_t m_byte = 0;
    OggVorbis_File m_file{};
    ptrdiff_t m_leadInLength = 0;  // in frames
    std::vector<int16_t> m_leadIn;
    std::vector<int16_t> m_unpacked;  // frames that follow each other, from m_start on
    ptrdiff_t m_start = 0;
    ptrdiff_t m_next = -1;  // which one is unpacked next; none is at first
};
