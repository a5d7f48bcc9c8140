#include "graphics/bitmaps/Dib.h"
#include "graphics/bitmaps/ImageWriting.h"
#include "lib/core/Stream.h"

#include <unordered_map>

namespace qor::graphics {

using core::TBaseStream;

namespace {

constexpr int MaxSide = 65535;
constexpr int PixelBits = 8;
constexpr int ClearCode = 1 << PixelBits;
constexpr int EndCode = ClearCode + 1;
constexpr int MaxCodeSize = 12;

/// Packs codes, low bit first, into blocks that each start with their length.
class TCodeWriter
{
public:
    explicit TCodeWriter(TBaseStream& stream) : m_stream(stream) {}

    void Put(int code, int size)
    {
        FlushFullBlock();
        m_bits |= static_cast<unsigned>(code) << m_bitCount;
        for (m_bitCount += size; m_bitCount >= 8; m_bitCount -= 8, m_bits >>= 8)
            m_block += static_cast<char>(m_bits);
    }

    void Finish()
    {
        if (m_block.size() > FullBlock)
            FlushFullBlock();
        if (m_bitCount > 0)
            m_block += static_cast<char>(m_bits);
        if (!m_block.empty())
            m_stream.WriteShortString(m_block);
        m_stream.WriteByte(0);
    }

private:
    /// One more code may add two bytes, so a block has 254 or 255.
    static constexpr std::size_t FullBlock = 254;

    void FlushFullBlock()
    {
        if (m_block.size() >= FullBlock)
            m_stream.WriteShortString(std::exchange(m_block, {}));
    }

    TBaseStream& m_stream;
    std::string m_block;
    unsigned m_bits = 0;
    int m_bitCount = 0;
};

class TLzwEncoder
{
public:
    explicit TLzwEncoder(TBaseStream& stream) : m_out(stream) { Restart(); }

    void Add(int pixel)
    {
        if (m_prefix == NoPrefix) {
            m_prefix = pixel;
            return;
        }
        const auto [known, isNew] = m_codes.try_emplace(m_prefix << PixelBits | pixel, m_next);
        if (isNew)
            PutPrefix();
        m_prefix = isNew ? pixel : known->second;
    }

    void Finish()
    {
        PutPrefix();
        m_out.Put(EndCode, m_codeSize);
        m_out.Finish();
    }

private:
    static constexpr int NoPrefix = -1;

    void Restart()
    {
        m_out.Put(ClearCode, m_codeSize);
        m_codes.clear();
        m_next = EndCode + 1;
        m_codeSize = PixelBits + 1;
    }

    /// A reader makes a new code for each one that it reads, and widens its codes in step with us.
    void PutPrefix()
    {
        m_out.Put(m_prefix, m_codeSize);
        if (m_next++ < 1 << m_codeSize)
            return;
        if (m_codeSize < MaxCodeSize)
            ++m_codeSize;
        else
            Restart();
    }

    TCodeWriter m_out;
    std::unordered_map<int, int> m_codes;
    int m_prefix = NoPrefix;
    int m_next = 0;
    int m_codeSize = PixelBits + 1;
};

void WriteLzw(TBaseStream& stream, const TDib& dib)
{
    stream.WriteByte(PixelBits);
    TLzwEncoder encoder(stream);
    for (int y = 0; y < dib.Height(); ++y) {
        for (const std::uint8_t pixel : dib.RowIndexes(y))
            encoder.Add(pixel);
    }
    encoder.Finish();
}

} // namespace

void TDib::WriteGif(TBaseStream& stream) const
{
    constexpr std::uint8_t GlobalTableOf256 = 0xF7;
    constexpr std::uint8_t PlainImage = 7;
    if (!CanWriteImage(stream, *this, MaxSide))
        return;
    stream.WriteBytes("GIF87a");
    stream.WriteWord(Width());
    stream.WriteWord(Height());
    stream.WriteByte(GlobalTableOf256);
    stream.WriteWord(0); // Background colour and aspect ratio.
    stream.WriteBytes(RgbTable(*this, 1 << PixelBits));

    stream.WriteChar(',');
    for (const int value : {0, 0, Width(), Height()})
        stream.WriteWord(value);
    stream.WriteByte(PlainImage);
    WriteLzw(stream, *this);
    stream.WriteChar(';');
    stream.TruncateHere();
}

} // namespace qor::graphics
