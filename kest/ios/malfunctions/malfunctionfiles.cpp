#include "kest/ios/malfunctions/malfunctionfiles.h"

#include "kest/components/print.h"
#include "kest/generic/include/text.h"
#include "kest/main/core/coptions.h"
#include "kest/main/windows/vare/files/lines.h"

constexpr int mostKnown = 1000, mostListed = 999; // with more, raise Malfunctions::notFound too
constexpr size_t longestName = 99, longestDescription = 149; // snapshots have room for such a name

static std::string TextIn(const COptions& file, const std::string& section, const char* key, size_t longest)
{
    std::string text;
    file.GetString(section.c_str(), key, &text);
    return text.substr(0, longest);
}

static int NumberIn(const COptions& file, const std::string& section, const char* key, int missing)
{
    int number = missing;
    file.GetIntDef(section.c_str(), key, &number, missing);
    return number;
}

static MalfunctionEntry* Find(std::vector<MalfunctionEntry>& entries, std::string_view identifier)
{
    auto found = std::ranges::find_if(entries,
        [&](const MalfunctionEntry& entry) { return SameIgnoringCase(entry.identifier, identifier); });
    return found == entries.end() ? nullptr : &*found;
}

static std::vector<MalfunctionEntry> ReadCatalogue(const COptions& file)
{
    std::vector<MalfunctionEntry> catalogue;
    for (int number = 1; number <= mostKnown; number++) {
        std::string section = Printed("MALF%.2d", number);
        MalfunctionEntry known { .identifier = TextIn(file, section, "ID", longestName),
            .description = TextIn(file, section, "DESC", longestDescription) };
        if (known.identifier.empty())
            break;
        catalogue.push_back(std::move(known));
    }
    return catalogue;
}

class DisplayReader {
public:
    DisplayReader(const COptions& file, std::vector<MalfunctionEntry>& catalogue)
        : file(file)
        , catalogue(catalogue)
    {
    }

    MalfunctionListing Read() // one entry more than NUM_OF_MALFUNCTIONS says
    {
        count = std::clamp(NumberIn(file, "MALF_HEADER", "NUM_OF_MALFUNCTIONS", 0), -1, mostListed - 1) + 1;
        for (int number = 1; int(listing.entries.size()) < count; number++) {
            section = Printed("MALF_DISP%.2d", number);
            if (Has("CHAPTER"))
                AddChapter();
            else if (Has("MALF"))
                AddMalfunction();
            else
                listing.entries.push_back({ .isChapter = true });
        }
        listing.entries.resize(count); // a last chapter's own malfunction may be one too many
        return std::move(listing);
    }

private:
    bool Has(const char* key) const { return file.Find(section.c_str(), key); }
    bool IsVisible() const { return NumberIn(file, section, "VISIBLE", 1) != 0; }
    std::string Trimmed(const char* key, size_t longest) const
    {
        return std::string(IBIStrimLine(TextIn(file, section, key, longest)));
    }

    void AddChapter()
    {
        std::string title = Trimmed("CHAPTER", longestName);
        listing.isFlat = false;
        listing.entries.push_back(
            { .visible = IsVisible(), .description = title, .chapter = title, .isChapter = true });
        if (title.empty())
            return;
        chapter = title;
        if (AddMalfunction() && count < int(catalogue.size())) // a second entry from one section
            count++; // though never to more than the aircraft knows
    }

    bool AddMalfunction()
    {
        std::string identifier = TextIn(file, section, "MALF", longestName);
        MalfunctionEntry* known = Find(catalogue, identifier);
        if (!known)
            return false;
        if (std::string description = Trimmed("DESC", longestDescription); !description.empty())
            known->description = description;
        listing.entries.push_back({ .visible = IsVisible(),
            .identifier = identifier,
            .description = known->description,
            .chapter = chapter });
        return true;
    }

    const COptions& file;
    std::vector<MalfunctionEntry>& catalogue;
    MalfunctionListing listing;
    std::string section, chapter;
    int count = 0;
};

// A list without chapters: all that the aircraft knows, under the descriptions of the display entries.
static MalfunctionListing Flattened(std::vector<MalfunctionEntry> catalogue, MalfunctionListing displayed)
{
    for (MalfunctionEntry& entry : catalogue) {
        if (const MalfunctionEntry* listed = Find(displayed.entries, entry.identifier))
            entry.description = listed->description;
        entry.visible = entry.open = true;
    }
    return { std::move(catalogue), true };
}

MalfunctionListing ReadMalfunctionListing(const COptions& catalogueFile, const COptions& displayFile)
{
    std::vector<MalfunctionEntry> catalogue = ReadCatalogue(catalogueFile);
    MalfunctionListing listing = DisplayReader(displayFile, catalogue).Read();
    if (NumberIn(displayFile, "MALF_HEADER", "DISPLAYOPTION", 0) == 1)
        listing = Flattened(std::move(catalogue), std::move(listing));
    for (size_t i = 0; i < listing.entries.size(); i++)
        listing.entries[i].index = int32_t(i);
    return listing;
}
