// The fields of one receiver or one transmitter, in the order in which they were added.
#pragma once

#include "kest/display/devices/arinc/fields.h"

#include <memory>
#include <vector>

class ArincFieldList {
public:
    struct Bits {
        int lowest, highest;
    };

    void Bnr(uint8_t label, Bits bits, double resolution, StatusValue9& value, int group = unscheduled)
    {
        Add<ArincBnrField>().Define(label, bits.highest, bits.lowest, sdi, resolution, group, &value);
    }
    void Bcd(uint8_t label, Bits bits, double resolution, StatusValue9& value, int group = unscheduled)
    {
        Add<ArincBcdField>().Define(label, bits.highest, bits.lowest, sdi, resolution, group, &value);
    }
    void UnsignedBnr(uint8_t label, Bits bits, StatusValue5& value, int group = unscheduled)
    {
        Add<ArincUnsignedBnrField>().Define(label, bits.highest, bits.lowest, sdi, group, &value);
    }
    void UnsignedBcd(uint8_t label, Bits bits, StatusValue5& value)
    {
        Add<ArincUnsignedBcdField>().Define(label, bits.highest, bits.lowest, sdi, unscheduled, &value);
    }
    void Discrete(uint8_t label, uint32_t& word, int group = unscheduled)
    {
        Add<ArincDiscreteField>().Define(label, sdi, group, &word);
    }
    void Clear() { fields.clear(); }

    auto begin() const { return fields.begin(); }
    auto end() const { return fields.end(); }

    int sdi = 0; // of the fields that are added from now on

private:
    static constexpr int unscheduled = ArincWordField::unscheduled;

    template <typename Field> Field& Add()
    {
        return static_cast<Field&>(*fields.emplace_back(std::make_unique<Field>()));
    }

    std::vector<std::unique_ptr<ArincWordField>> fields;
};
