// The optional units on the ARINC inputs. Each receiver turns the words of one of them, in wire order, into
// its block. Nothing ages a value: the block's sequence counts the words, and its readers judge by that.
#pragma once

#include "kest/display/blocks/adf.h"
#include "kest/display/blocks/blockserver.h"
#include "kest/display/blocks/dme.h"
#include "kest/display/blocks/engine.h"
#include "kest/display/blocks/kfc.h"
#include "kest/display/blocks/ra.h"
#include "kest/display/blocks/tacan.h"
#include "kest/display/devices/arinc/fieldlist.h"

class ArincReceiver {
public:
    virtual ~ArincReceiver() = default;

    virtual void HandleWord(uint32_t word) = 0;
    virtual bool Setup() = 0; // creates the block
    virtual void Publish() = 0;

protected:
    void Offer(uint32_t word); // to every field of its label and SDI

    ArincFieldList fields;
};

template <typename Record> class BlockReceiver : public ArincReceiver {
public:
    explicit BlockReceiver(const char* blockName)
        : blockName(blockName)
    {
    }

    void HandleWord(uint32_t word) override
    {
        Decode(word);
        record.sequence++;
    }
    bool Setup() override
    {
        fields.Clear();
        DefineFields();
        record.sequence = 1;
        return block.Open(blockName);
    }
    void Publish() override { block.Write(); }

protected:
    virtual void DefineFields() = 0;
    virtual void Decode(uint32_t word) { Offer(word); }

    BlockWriter<Record> block;
    Record& record = block.record;

private:
    const char* blockName;
};

class DmeReceiver : public BlockReceiver<DmeData> {
    using BlockReceiver::BlockReceiver;
    void DefineFields() override;
    void Decode(uint32_t word) override;

    uint32_t mode = 0;
};

class AdfReceiver : public BlockReceiver<AdfData> {
    using BlockReceiver::BlockReceiver;
    void DefineFields() override;
    void Decode(uint32_t word) override;
};

class KfcReceiver : public BlockReceiver<KfcData> {
    using BlockReceiver::BlockReceiver;
    void DefineFields() override;

    uint32_t equipmentWord = 0;
};

class TacanReceiver : public BlockReceiver<TacanData> {
    using BlockReceiver::BlockReceiver;
    void DefineFields() override;
    void Decode(uint32_t word) override;

    uint32_t mode = 0;
    bool afterChannelWord = false;
};

class RadarAltimeterReceiver : public BlockReceiver<RaData> {
    using BlockReceiver::BlockReceiver;
    void DefineFields() override;
};

// A turbine's data unit. For any other engine interface EngineDataTask writes the block.
class EngineReceiver : public BlockReceiver<EngineData> {
public:
    using BlockReceiver::BlockReceiver;
    void HandleWord(uint32_t word) override;
    bool Setup() override;
    void Publish() override;

private:
    void DefineFields() override;
};

class ArincReceiverSet {
public:
    void HandleWord(uint32_t word, int32_t device); // dropped for a device without a receiver
    bool SetupAll();
    void PublishAll();

private:
    KfcReceiver kfc { "PFD_KFC_DATA$" };
    TacanReceiver tacan { "PFD_TACAN_DATA" };
    DmeReceiver leftDme { "PFD_DME_DATA L$" }, rightDme { "PFD_DME_DATA R$" };
    AdfReceiver adf { "PFD_ADF_DATA" };
    RadarAltimeterReceiver radarAltimeter { "PFD_RA_DATA$" };
    EngineReceiver engine { "PFD_ENGINE_DATA" };

    // In the order of their device codes.
    ArincReceiver* const receivers[7] = { &kfc, &tacan, &leftDme, &rightDme, &adf, &radarAltimeter, &engine };
};
