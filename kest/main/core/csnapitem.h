// A participant of the snapshots: an object whose state is saved and restored with them.
#pragma once

#include "kest/main/core/snapfields.h"

#include <vector>

class CSnapItem {
public:
    explicit CSnapItem(const char* name); // "CLASS@instance"; under these two names its block is found again
    CSnapItem(const CSnapItem&) = delete;
    CSnapItem& operator=(const CSnapItem&) = delete;
    virtual ~CSnapItem();

    // Names every field, always in the same order, and checks what it has read.
    virtual void Snap(SnapFields& fields);

    const std::string& ClassName() const { return className; }
    const std::string& InstanceName() const { return instanceName; }

    static const std::vector<CSnapItem*>& All(); // in the order of their construction

private:
    std::string className, instanceName;
};

// A participant that is nothing but its record.
template <typename Record> class CSnapRecord : public CSnapItem, public Record {
public:
    using CSnapItem::CSnapItem;
    void Snap(SnapFields& fields) override { SnapRecord(fields, static_cast<Record&>(*this)); }
};
