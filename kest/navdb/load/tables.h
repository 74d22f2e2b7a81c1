// The three shapes of database files: records by the first letter of their identifier, records below their
// airport, and names for records that are already there. Each record type has its own Read(file, record).
#pragma once

#include "kest/components/warning.h"
#include "kest/navdb/load/binaryfile.h"
#include "kest/navdb/load/textfile.h"
#include "kest/navdb/store.h"

// Gives out the places of a table in the order in which its file delivers the records.
template <typename Record> class NdbPlaces {
public:
    explicit NdbPlaces(NdbTable<Record>& table)
        : table(table)
    {
    }
    Record* Next(char first) // null when the bucket is full
    {
        int bucket = NDBbucket(first);
        return table[bucket].At(taken[bucket]++);
    }

private:
    NdbTable<Record>& table;
    std::array<int, ndbBuckets> taken {};
};

template <typename Record> void PassRecord(NdbTextFile& file) { file.PassLinesBelow(); }
template <typename Record> void PassRecord(NdbBinaryFile& file)
{
    Record dropped;
    Read(file, dropped);
}

template <typename Record, typename File> NdbLoaded ReadTable(File& file, NdbTable<Record>& table)
{
    for (NdbArray<Record>& bucket : table)
        bucket = file.template MakeArray<Record>(file.BucketCount());

    NdbPlaces<Record> places(table);
    for (int i = 0; i < file.count && file.NextRecord(); i++) {
        if (Record* record = places.Next(file.First())) {
            record->type = file.kind.type;
            Read(file, *record);
        } else {
            file.LogSurplus();
            PassRecord<Record>(file);
        }
    }
    return file.Result();
}

template <typename Record> NdbLoaded ReadBelowAirports(NdbTextFile& file, NdbArray<Record> NdbAirport::*list)
{
    for (int found = 0; found < file.count && file.NextRecord();) { // unknown airports don't count
        NdbReference reference = file.Reference();
        NdbAirport* airport = reference.Airport();
        if (!airport) {
            file.Warn(file.kind.unknownAirport, reference.ident);
            file.PassLinesBelow();
            continue;
        }
        found++;
        const int records = file.Integer();
        if (records == 0 && file.kind.keepsWhatIsThere)
            continue;
        airport->*list = file.MakeArray<Record>(records);
        for (Record& record : airport->*list) {
            if (!file.NextLineBelow(file.kind.linesNameTheirParent ? airport->ident : ""))
                break;
            record.type = file.kind.type;
            record.airport = airport;
            Read(file, record);
        }
    }
    return file.Result();
}

constexpr size_t groupHeaderSize = 18; // bytes in the file: the airport's reference, and a count

template <typename Record>
NdbLoaded ReadBelowAirports(NdbBinaryFile& file, NdbArray<Record> NdbAirport::*list)
{
    for (int i = 0; i < file.count && file.Holds(groupHeaderSize); i++) {
        NdbReference reference = file.Reference();
        NdbAirport* airport = reference.Airport();
        if (!airport) {
            ShowError(file.kind.unknownAirport.binary, reference.ident);
            return ndbFailed;
        }
        airport->*list = file.MakeArray<Record>(file.Int32());
        for (Record& record : airport->*list) {
            if (!file.NextRecord())
                break;
            record.type = file.kind.type;
            record.airport = airport;
            Read(file, record);
        }
    }
    return file.Result();
}

// The n-th name of a bucket belongs to the n-th record there; identifiers are not compared.
template <typename Record> NdbLoaded ReadNames(NdbTextFile& file, NdbTable<Record>& table)
{
    for (int bucket = 0; bucket < ndbBuckets; bucket++)
        file.BucketCount();

    NdbPlaces<Record> places(table);
    for (int i = 0; i < file.count && file.NextRecord(); i++) {
        Record* record = places.Next(file.First());
        file.Field();
        if (record)
            record->name = file.Field();
    }
    return file.Result();
}

// There is no binary form of names. What calls itself one holds other records, which would replace the table.
inline NdbLoaded PassBinaryNames(NdbBinaryFile&)
{
    OutputDebugStringA("A names file in a binary form was passed over\n");
    return ndbComplete;
}
