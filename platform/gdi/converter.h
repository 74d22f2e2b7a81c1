// Turns the pixel values of one picture into those that another stores.
#pragma once

#include <unordered_map>

#include "platform/gdi/copy.h"

namespace Layer {

class Converter {
public:
    // A black-and-white source has the context's text colour for 0 and its back colour for 1, unless it is a
    // DIB with colours of its own. Both pictures must outlive the converter.
    Converter(const CopySource& source, const Pixels& target, const Context* context = nullptr);

    void Read(int x, int y, int count, uint32_t* values);
    // The same, in the buffer or, where the source has the target's values already, in the source itself.
    const uint32_t* Row(int x, int y, int count, std::vector<uint32_t>& buffer);

private:
    uint32_t Match(uint32_t color) const;
    uint32_t MatchOften(uint32_t color);

    const CopySource source;
    const Pixels& target;
    uint32_t back;
    bool keeps;
    uint32_t table[256];
    std::unordered_map<uint32_t, uint32_t> matched;
};

}
