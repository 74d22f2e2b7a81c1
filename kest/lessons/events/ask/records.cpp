#include "kest/lessons/events/ask/records.h"

#include "kest/components/print.h"
#include "kest/lessons/engine/engine.h"
#include "kest/lessons/events/ask/timer.h"
#include "kest/lessons/model/paths.h"

#include <openfile.h>

namespace {

// Opened for appending; a new one begins with the lesson's name. Without a file, writing does nothing.
class RecordFile {
public:
    RecordFile(const std::string& path, const char* complaint)
        : file(OpenFilePath(path, "r+b"))
        , complaint(complaint)
    {
        if (file)
            fseek(file.get(), 0, SEEK_END);
        else if ((file = OpenFilePath(path, "wb")))
            Write("Lesson: " + WithoutPasswords(engine.lesson->fileName) + "\r\n\r\n");
    }

    // After the first failure nothing more is written.
    bool Write(const std::string& text)
    {
        if (file && (fputs(text.c_str(), file.get()) == EOF || fflush(file.get()) != 0)) {
            file.reset();
            if (complaint)
                YLPE_ErrorBox(complaint);
        }
        return file != nullptr;
    }

private:
    FilePointer file;
    const char* const complaint; // null: nobody hears of it
};

}

bool YLPE_TestEvRecord(
    const std::string& path, int32_t number, const AnsweredQuestion& answered, bool& isAnsweredCorrectly)
{
    RecordFile file(path, "Unable to write the Test Record file");
    file.Write(Printed("%d.\r\nQuestion:\r\n\t%s\r\n", number, std::string(answered.question).c_str()));
    if (!file.Write(
            Printed("Correct Answer:\r\n\t%s\r\n", std::string(answered.correct.value_or("")).c_str())))
        return false;
    isAnsweredCorrectly = answered.chosen && answered.chosen == answered.correct;
    return file.Write(isAnsweredCorrectly ? "Correct\r\n\r\n" : "Incorrect\r\n\r\n");
}

void RecordAnswer(YLPE_Event& event, const AnsweredQuestion& answered)
{
    PlayedLesson& played = *engine.player->CurrentRun().played;
    YLPE_TestEvRecord(
        played.testRecordFile, ++played.questionCounter, answered, event.state.isAnsweredCorrectly);
}

void RecordScores(const PlayedLesson& played)
{
    const double percent = played.maximumScore == 0 ? 0 : 100.0 * played.studentScore / played.maximumScore;
    RecordFile file(played.testRecordFile, nullptr);
    file.Write(Printed("STUDENT SCORE = %d (%.0f%%)\r\n", played.studentScore, percent));
    file.Write(Printed("MAX SCORE = %d\r\n", played.maximumScore));
}

bool YLPE_TimerEvRecord(const std::string& path, YLPE_Event& event)
{
    const YLPE_Segment* segment = engine.player ? engine.player->CurrentRun().segment : nullptr;
    if (!segment || event.kind != &timerKind)
        return false;
    const std::string target = ClockText(event.As<YLPE_TimerEvData>().time);
    const std::string actual = ClockText(SecondsCounted(event));
    RecordFile file(path, "Unable to write the Timer Record file");
    file.Write(Printed("Segment%d: %s\r\n", segment->number, segment->name.c_str()));
    file.Write(Printed("Event%s: %s\r\n", event.place.outline.c_str(), event.description.c_str()));
    file.Write(Printed("Target Time (hh:mm:ss) %s \r\n", target.c_str()));
    return file.Write(Printed("Actual Time (hh:mm:ss) %s \r\n\r\n", actual.c_str()));
}
