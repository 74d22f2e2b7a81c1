// The lesson editor: one window on a thread of its own, which owns the lesson that is open in it.
#pragma once

// The items of its menu, as in editor.res.
enum LessonEditorCommand {
    fileNew = 100,
    fileOpen,
    fileSave,
    fileSaveAs,
    fileExit,
    filePrint,
    editItem = 110,
    deleteItem,
    moveUp,
    moveDown,
    insertSegment = 120,
    lessonParameters = 130,
    lessonProperties,
    lessonPlay,
    lessonStop,
    lessonSnapshots,
    recentFile = 150, // the newest; the others follow
    insertKind = 200, // plus its code
};

bool HasUnsavedLesson(); // from any thread; what stands in an open dialog counts too

// All from the simulation thread.
void OpenLessonEditor(); // or raises it
void RaiseLessonEditor(); // nothing while it is closed
bool MayLessonEditorClose(); // asks about unsaved changes; false when the author wants to stay
void KeepLessonEditor(); // takes MayLessonEditorClose back: the trainer goes on
void CloseLessonEditor(); // asks about unsaved changes, and waits for the answer
