#include "fuzz/frame/Fuzzer.h"

#include "exchange/builders/ImportedObjects.h"
#include "exchange/rtf/RTFReader.h"

namespace qor::fuzz {

std::vector<std::string> Seeds()
{
    return {
        R"({\rtf1\deff1{\fonttbl{\f0 Symbol;}{\f1 Courier;}}{\colortbl;\red255\blue9;}\paperw5000\margl10\deftab90)"
        R"(\li1440\fi-300\ri20\sb9\fs31\b\cf1 H{\sub 2}O\tab\'e9\par\pard\qj{\*\odd x}{\pict\bin2 ab}\plain\f0 two})"};
}

void Read(std::string_view bytes)
{
    core::TFixedMemStream stream(bytes);
    document::TPicture picture;
    if (const auto text = exchange::TRTFProcessor(30000).Read(stream, picture.Resolution(), 2000))
        exchange::MakeFittedTextBox(picture, *text);
}

} // namespace qor::fuzz
