#include <clocale>
#include <langinfo.h>
#include <plainnumbers.h>
#include <string_view>

// A whole thread always gets a locale of its own: the process's may change while the thread runs.
PlainNumbers::PlainNumbers(Span span)
{
    if (span == call && nl_langinfo(RADIXCHAR) == std::string_view("."))
        return;
    own = newlocale(LC_NUMERIC_MASK, "C", duplocale(uselocale(nullptr)));
    before = uselocale(static_cast<locale_t>(own));
}

PlainNumbers::~PlainNumbers()
{
    if (!own)
        return;
    uselocale(static_cast<locale_t>(before));
    freelocale(static_cast<locale_t>(own));
}
