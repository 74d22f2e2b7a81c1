#include "kest/navdb/store.h"

NdbStore ndb;

static unsigned generation = 1;

int NDBbucket(char first)
{
    if (static_cast<signed char>(first) <= '@')
        return 0;
    return first > 'Z' ? ndbBuckets - 1 : first - '@';
}

unsigned NDBgeneration() { return generation; }

void NDBclearStore()
{
    ndb = {};
    generation++;
}
