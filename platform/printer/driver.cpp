// The printer's driver: what can be set, and its pages as a PDF.
#include <algorithm>
#include <cairo-ft.h>
#include <cairo-pdf.h>
#include <cstring>
#include <map>
#include <winspool.h>
#include <winuser.h>

#include "platform/print/pages.h"

using namespace Layer;

// Without an output it tells the size of the settings.
EXPORTED LONG EXTDEVICEMODE(
    HWND, HMODULE, DEVMODEA* out, LPCSTR, LPCSTR, const DEVMODEA* in, LPCSTR, DWORD mode)
{
    if (mode == 0 || !out)
        return sizeof(DEVMODEA);
    DEVMODEA settings = {};
    settings.dmSize = sizeof settings;
    settings.dmFields = DM_ORIENTATION | DM_PRINTQUALITY;
    settings.dmOrientation = DMORIENT_PORTRAIT;
    settings.dmPrintQuality = DMRES_HIGH;
    if (mode & DM_IN_BUFFER && in && in->dmFields & DM_ORIENTATION)
        settings.dmOrientation = in->dmOrientation;
    *out = settings;
    return IDOK;
}

// Cairo keeps fonts beyond their last use, and so the font library stays too.
static cairo_font_face_t* OpenFont(const std::string& file)
{
    static const FT_Library library = [] {
        FT_Library opened = nullptr;
        FT_Init_FreeType(&opened);
        return opened;
    }();
    FT_Face face = nullptr;
    if (FT_New_Face(library, file.c_str(), 0, &face) != 0)
        return nullptr;
    static const cairo_user_data_key_t ownFace = {};
    cairo_font_face_t* font = cairo_ft_font_face_create_for_ft_face(face, 0);
    auto close = [](void* face) { FT_Done_Face(static_cast<FT_Face>(face)); };
    cairo_font_face_set_user_data(font, &ownFace, face, close);
    return font;
}

class PdfWriter : public PageWriter {
public:
    PdfWriter(int width, int height, const char* title)
        : surface(
            cairo_pdf_surface_create_for_stream(Take, this, width * pointsPerDot, height * pointsPerDot))
        , context(cairo_create(surface))
        , width(width)
    {
        cairo_pdf_surface_restrict_to_version(surface, CAIRO_PDF_VERSION_1_4); // 1.5 packs what a test reads
        cairo_pdf_surface_set_metadata(surface, CAIRO_PDF_METADATA_TITLE, title);
        cairo_scale(context, pointsPerDot, pointsPerDot);
    }

    ~PdfWriter() override
    {
        cairo_destroy(context);
        cairo_surface_destroy(surface);
        for (const auto& [file, font] : fonts)
            cairo_font_face_destroy(font);
    }

    void Add(const PrintedPage& page) override
    {
        if (page.drawn.left < page.drawn.right && page.drawn.top < page.drawn.bottom)
            AddPicture(page);
        for (const PrintedText& text : page.texts)
            AddText(text);
        cairo_show_page(context);
    }

    std::string Finish() override
    {
        cairo_surface_finish(surface);
        const bool isWhole = cairo_status(context) == CAIRO_STATUS_SUCCESS
            && cairo_surface_status(surface) == CAIRO_STATUS_SUCCESS;
        return isWhole ? std::move(document) : "";
    }

private:
    static constexpr double pointsPerDot = 72.0 / dotsPerInch;

    static cairo_status_t Take(void* writer, const unsigned char* bytes, unsigned size)
    {
        static_cast<PdfWriter*>(writer)->document.append(reinterpret_cast<const char*>(bytes), size);
        return CAIRO_STATUS_SUCCESS;
    }

    // A copy of the part: the page's pixels change before the document is finished.
    void AddPicture(const PrintedPage& page)
    {
        const auto& [left, top, right, bottom] = page.drawn;
        cairo_surface_t* picture = cairo_image_surface_create(CAIRO_FORMAT_RGB24, right - left, bottom - top);
        cairo_surface_flush(picture);
        uint8_t* row = cairo_image_surface_get_data(picture);
        for (LONG y = top; row && y < bottom; y++, row += cairo_image_surface_get_stride(picture))
            memcpy(
                row, page.pixels + ptrdiff_t(y) * width + left, size_t(right - left) * sizeof *page.pixels);
        cairo_surface_mark_dirty(picture);
        cairo_set_source_surface(context, picture, left, top);
        cairo_paint(context);
        cairo_surface_destroy(picture);
    }

    void AddText(const PrintedText& text)
    {
        const auto [font, isNew] = fonts.try_emplace(text.fontFile);
        if (isNew)
            font->second = OpenFont(text.fontFile);
        if (!font->second)
            return;
        cairo_save(context);
        const RECT& clip = text.clip;
        cairo_rectangle(context, clip.left, clip.top, clip.right - clip.left, clip.bottom - clip.top);
        cairo_clip(context);
        cairo_set_font_face(context, font->second);
        const double width = text.em * text.widthFactor;
        const cairo_matrix_t matrix
            = { width * text.cosine, -width * text.sine, text.em * text.sine, text.em * text.cosine, 0, 0 };
        cairo_set_font_matrix(context, &matrix);
        const auto part = [&](int shift) { return (text.color >> shift & 255) / 255.0; };
        cairo_set_source_rgb(context, part(16), part(8), part(0));
        ShowLetters(text);
        cairo_restore(context);
    }

    // Adds the text itself, so that a reader of the PDF can search it.
    void ShowLetters(const PrintedText& text)
    {
        cairo_glyph_t* glyphs = nullptr;
        cairo_text_cluster_t* clusters = nullptr;
        int glyphCount = 0, clusterCount = 0;
        cairo_text_cluster_flags_t flags = {};
        cairo_scaled_font_text_to_glyphs(cairo_get_scaled_font(context), 0, 0, text.text.data(),
            int(text.text.size()), &glyphs, &glyphCount, &clusters, &clusterCount, &flags);
        for (size_t index = 0; index < std::min(size_t(glyphCount), text.places.size()); index++) {
            glyphs[index].x = text.places[index].x;
            glyphs[index].y = text.places[index].y;
        }
        cairo_show_text_glyphs(context, text.text.data(), int(text.text.size()), glyphs, glyphCount, clusters,
            clusterCount, flags);
        cairo_glyph_free(glyphs);
        cairo_text_cluster_free(clusters);
    }

    std::string document;
    cairo_surface_t* const surface;
    cairo_t* const context;
    const int width; // of a page
    std::map<std::string, cairo_font_face_t*> fonts;
};

EXPORTED PageWriter* OpenPages(int width, int height, const char* title)
{
    return new PdfWriter(width, height, title);
}
