#include <clocale>
#include <plainnumbers.h>

static locale_t PlainLocale()
{
    static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
    return plain;
}

PlainNumbers::PlainNumbers()
    : before(uselocale(PlainLocale()))
{
}

PlainNumbers::~PlainNumbers() { uselocale(static_cast<locale_t>(before)); }
