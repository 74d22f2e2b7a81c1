// What a panel file says about the panel itself.
#pragma once

#include <string>

struct VARE_PANEL;
class PanelRecord;

// False when the record's key is none of these.
bool ReadPanelKey(PanelRecord& record, VARE_PANEL& panel);

void WritePanelKeys(std::string& file, const VARE_PANEL& panel); // with its background and colours
void WriteBitmapDataKey(std::string& file, const VARE_PANEL& panel); // must come before the bitmaps
void WriteConfigurationBar(std::string& file);
