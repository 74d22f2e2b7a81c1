// A field turns one labelled word into a value of its owner's record, and back. Words are in wire order.
// Encoders truncate and don't saturate; decoders ignore the parity. Define comes before all other calls.
#pragma once

#include "kest/display/devices/arinc/word.h"

class ArincWordField {
public:
    static constexpr int unscheduled = 10; // the group of a field that its task sends by itself

    virtual ~ArincWordField() = default;

    bool Matches(uint8_t wireLabel, int wordSdi) const { return wireLabel == label && wordSdi == sdi; }
    virtual uint32_t Encode() const = 0;
    virtual bool Decode(uint32_t word) = 0; // always true
    int GetGroup() const { return group; } // says how often the word is sent

    static constexpr uint8_t ReverseLabel(uint8_t label) { return uint8_t(WithLabelReversed(label)); }

protected:
    void Address(uint8_t naturalLabel, int newSdi, int newGroup);
    uint32_t Complete(uint32_t data, uint32_t ssm) const;

    uint8_t label = 0;
    int sdi = 0;
    int group = unscheduled;
};

// A number in steps of its resolution. Its bits have their ARINC numbers.
class ArincScaledField : public ArincWordField {
public:
    void Define(
        uint8_t label, int msb, int lsb, int sdi, double resolution, int group, StatusValue9* destination);

protected:
    StatusValue9* destination = nullptr;
    int msb = 29, lsb = 11;
    double resolution = 1;
};

// In two's complement.
class ArincBnrField : public ArincScaledField {
public:
    uint32_t Encode() const override;
    bool Decode(uint32_t word) override;
};

// In decimal digits, with the sign in the SSM. Always sent as five digits from bit 11, wherever it is read.
class ArincBcdField : public ArincScaledField {
public:
    uint32_t Encode() const override;
    bool Decode(uint32_t word) override;
};

// A whole word, which brings its own SDI and SSM.
class ArincDiscreteField : public ArincWordField {
public:
    void Define(uint8_t label, int sdi, int group, uint32_t* destination);
    uint32_t Encode() const override;
    bool Decode(uint32_t word) override;

private:
    uint32_t* destination = nullptr;
};

// A group of bits. It is always sent from bit 11, wherever it is read.
class ArincUnsignedField : public ArincWordField {
public:
    void Define(uint8_t label, int msb, int lsb, int sdi, int group, StatusValue5* destination);
    uint32_t Encode() const override;
    bool Decode(uint32_t word) override;

protected:
    explicit ArincUnsignedField(uint32_t validSsm)
        : validSsm(validSsm)
    {
    }

private:
    StatusValue5* destination = nullptr;
    int msb = 29, lsb = 11;
    uint32_t validSsm;
};

class ArincUnsignedBnrField : public ArincUnsignedField {
public:
    ArincUnsignedBnrField()
        : ArincUnsignedField(3)
    {
    }
};

class ArincUnsignedBcdField : public ArincUnsignedField {
public:
    ArincUnsignedBcdField()
        : ArincUnsignedField(0)
    {
    }
};
