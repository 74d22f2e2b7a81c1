#include "kest/display/instruments/annunciators/lamppanel.h"

#include "kest/display/draw/cells.h"
#include "kest/display/instruments/areas.h"
#include "kest/display/instruments/tasks/readers.h"
#include "kest/display/setup/systemsetup.h"

constexpr float lampScale = 0.95f;
constexpr int gpsSteering = 16; // bit of the annunciator word

// In the order in which they are drawn. Those that share a place are never lit together.
constexpr struct {
    int bit;
    Cell caption;
    float x;
    Color colour = Color::Green;
    bool optional = false; // only if the setup shows the autopilot's annunciations
} lampTable[AutopilotLampPanel::lampCount] = {
    { 1, cells::lampOk, 194.45f },
    { 1, cells::lampAp, 158 },
    { 5, cells::lampFault, 194.45f, Color::Yellow },
    { 5, cells::lampAp, 158, Color::Yellow },
    { 14, cells::lampHdg, 254.75f },
    { 7, cells::lampNav, 311.25f },
    { 13, cells::lampBc, 311.25f },
    { 3, cells::lampAppr, 366.8f },
    { gpsSteering, cells::lampGps, 366.8f },
    { 0, cells::lampMan, 366.8f },
    { 12, cells::lampTrim, 550.075f },
    { 6, cells::lampAlt, 617.025f },
    { 9, cells::lampVs, 667.635f },
    { 4, cells::lampGs, 667.635f },
    { 10, cells::lampFd, 770.18f },
    { 20, cells::lampAp, 770.18f },
    { .bit = 11, .caption = cells::lampOff, .x = 705.42f, .colour = Color::Yellow, .optional = true },
    { .bit = 15, .caption = cells::lampArm, .x = 433.275f, .optional = true },
    { .bit = 2, .caption = cells::lampTrk, .x = 485.025f, .optional = true },
};

void AnnunciatorLamp::Init(
    const Rect& newTexture, const Rect& newScreen, const TextureImage* newImage, Color newColour)
{
    texture = newTexture;
    screen = newScreen;
    image = newImage;
    colour = newColour;
}

void AnnunciatorLamp::DrawIfSet(bool lit) const
{
    if (!lit)
        return;
    GraphicsContext context;
    context.ResetTransform();
    context.SetColor(colour);
    context.SetTexture(image);
    context.DrawTexturedRect(texture, screen);
}

void AutopilotLampPanel::Layout()
{
    for (int i = 0; i < lampCount; i++) {
        const Cell& caption = lampTable[i].caption;
        float y = annunciatorArea.bottom + (caption.Height() > 18 ? 0 : 1);
        lamps[i].Init(caption.AsRect(),
            { lampTable[i].x, y, lampScale * caption.Width(), lampScale * caption.Height() }, caption.image,
            lampTable[i].colour);
    }
}

void AutopilotLampPanel::Draw()
{
    try {
        DrawLamps(annunciatorReaders.flightDirector.GetAnnunciatorWord());
    } catch (const Bel::Client::Timeout&) {
        // There is no autopilot.
    } catch (const Bel::Client::Exception&) {
        DrawDashes();
    }
}

void AutopilotLampPanel::DrawLamps(uint32_t word)
{
    int32_t source = annunciatorReaders.hsi.GetActiveSource();
    bool showsVhf = source == SourceVhf1 || source == SourceVhf2;
    bool showsAll = systemSetup.GetApAnnunciation() == optionOn;
    for (int i = 0; i < lampCount; i++) {
        const auto& lamp = lampTable[i];
        if (lamp.bit == gpsSteering) // a caution: the autopilot follows what the HSI does not show
            lamps[i].SetColour(showsVhf ? Color::Yellow : Color::Green);
        lamps[i].DrawIfSet(word >> lamp.bit & 1 && (showsAll || !lamp.optional));
    }
}

void AutopilotLampPanel::DrawDashes()
{
    constexpr int dashes = 10;
    constexpr float length = annunciatorArea.Width() / (2 * dashes), y = annunciatorArea.CentreY();
    context.SetColor(Color::Yellow);
    context.SetLineWidth(3);
    for (int dash = 0; dash < dashes; dash++) {
        float x = annunciatorArea.left + (2 * dash + 0.5f) * length;
        context.DrawLine(x, y, x + length, y);
    }
}
