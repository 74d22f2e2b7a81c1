#include "kest/lessons/events/flow/bindings.h"

#include "kest/lessons/engine/dialog.h"
#include "kest/lessons/engine/events.h"

constexpr size_t nameWidth = longestValueName + 1;

void InputFields(LessonFields& fields, std::vector<YLPE_LmsSetEntry>& inputs, size_t count)
{
    fields.Items(
        "EVENT.LMSSETVALUES/EVENT.LMSSETVALUE", inputs, count, mostBindings, [&](YLPE_LmsSetEntry& input) {
            fields.Text("NAME", input.name, nameWidth);
            fields.Text("VALUE", input.value);
        });
}

void OutputFields(LessonFields& fields, std::vector<YLPE_LmsGetEntry>& outputs, size_t count)
{
    fields.Items(
        "EVENT.LMSGETVALUES/EVENT.LMSGETVALUE", outputs, count, mostBindings, [&](YLPE_LmsGetEntry& output) {
            fields.Text("NAME", output.name, nameWidth);
            fields.Text("PARAMETER", output.parameter, nameWidth);
        });
}

namespace {

std::string Line(const YLPE_LmsSetEntry& input) { return input.name + " = " + input.value; }
std::string Line(const YLPE_LmsGetEntry& output) { return output.parameter + " = " + output.name; }

class BindingsDialog : public LessonDialog {
public:
    BindingsDialog(HWND window, Bindings& bindings)
        : LessonDialog(window)
        , bindings(bindings)
        , inputs(bindings.inputs)
        , outputs(bindings.outputs)
    {
        BindSide(inputList, inputs, lmsSetValueKind);
        BindSide(outputList, outputs, lmsGetValueKind);
    }

private:
    // Each list's Add, Edit and Delete have the next three ids.
    enum Id { inputList = 101, outputList = 111 };

    template <typename Entry> void BindSide(int list, std::vector<Entry>& entries, const EventKind& kind)
    {
        BindButton(list + 1, [this, &entries, &kind] {
            if (Entry entry; Edit(entry, kind))
                entries.push_back(entry);
        });
        BindButton(list + 2, [this, list, &entries, &kind] {
            if (Selection(list) >= 0)
                Edit(entries[Selection(list)], kind);
        });
        BindButton(list + 3, [this, list, &entries] {
            if (Selection(list) >= 0)
                entries.erase(entries.begin() + Selection(list));
        });
    }

    // In the dialog of the event that does the same with the learning management system.
    template <typename Entry> bool Edit(Entry& entry, const EventKind& kind)
    {
        YLPE_Event event = { .kind = &kind, .data = entry };
        if (!EditLmsEvent(event, bindings.variables, dialog))
            return false;
        entry = event.As<Entry>();
        return true;
    }

    template <typename Entry> void Show(int list, const std::vector<Entry>& entries)
    {
        std::vector<std::string> lines;
        for (const Entry& entry : entries)
            lines.push_back(Line(entry));
        FillList(list, lines);
    }

    void Update() override
    {
        for (YLPE_LmsGetEntry& output : outputs) // an entry has less room than the event
            output.parameter.resize(std::min(output.parameter.size(), longestValueName));
        Show(inputList, inputs);
        Show(outputList, outputs);
    }

    bool Accept() override
    {
        bindings.inputs = inputs;
        bindings.outputs = outputs;
        return true;
    }

    Bindings& bindings;
    std::vector<YLPE_LmsSetEntry> inputs;
    std::vector<YLPE_LmsGetEntry> outputs;
};

}

INT_PTR BindingsDlgProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    return LessonDialog::Procedure<BindingsDialog, Bindings>(window, message, wParam, lParam);
}
