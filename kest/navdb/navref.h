// A record of the database in a snapshot: it is saved by what identifies it and looked up again on reading,
// so that it survives another edition of the database.
#pragma once

#include "kest/main/core/snapfields.h"
#include "kest/navdb/store.h"

void NDBjoinSnapshots();

constexpr char RecordLetter(const NdbVhf*) { return 'D'; }
constexpr char RecordLetter(const NdbIls*) { return 'I'; }

// Null for a record that the database no longer has: a radio then finds its station by the frequency.
template <typename Record> void SnapRecord(SnapFields& fields, NdbHandle<Record>& handle)
{
    Record* record = handle.get();
    fields.NavRef(record, RecordLetter(record), NavRecordGone::isNull);
    handle = record;
}
