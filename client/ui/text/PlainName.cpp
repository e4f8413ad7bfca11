#include "client/ui/text/PlainName.h"

#include "client/ui/text/RichTextExtension.h"

#include <algorithm>

std::string PlainName(std::string_view name)
{
    static constexpr std::string_view DROPPED[] = {
        "\n",           "\r",           "\v",           "\f",           "\xC2\x85",     "\xE2\x80\xA8", "\xE2\x80\xA9", // breaks
        "\xE2\x80\xAA", "\xE2\x80\xAB", "\xE2\x80\xAC", "\xE2\x80\xAD", "\xE2\x80\xAE", // embeddings and overrides
        "\xE2\x81\xA6", "\xE2\x81\xA7", "\xE2\x81\xA8", "\xE2\x81\xA9"};                // isolates
    std::string kept;
    for (const char byte : name) {
        kept += byte; // judged at the end of what is kept, so that no two halves meet over one that was dropped
        const auto mark = std::ranges::find_if(DROPPED, [&](std::string_view dropped) { return kept.ends_with(dropped); });
        if (mark != std::end(DROPPED)) kept.resize(kept.size() - mark->size());
    }
    return RichTextExtension::Plain(kept);
}
