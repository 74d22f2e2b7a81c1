// Which tasks there are, and in which rate group each of them runs under each schedule.
#pragma once

#include "kest/display/host/task.h"

#include <array>
#include <initializer_list>
#include <span>

class RateGroup;

enum RateGroupIndex { Group200Hz, Group100Hz, Group50Hz, Group25Hz, Group20Hz, Group10Hz, RateGroupCount };
enum ScheduleId : uint8_t { NormalSchedule = 1, MaintenanceSchedule = 2 };

struct ScheduleRecord {
    static constexpr int groupLimit = 10, taskLimit = 10;

    struct TaskList {
        std::array<Task*, taskLimit> tasks {};
        int count = 0;
    };

    uint8_t id = 0;
    std::array<TaskList, groupLimit> taskLists; // one for each of the groups
    std::array<RateGroup*, groupLimit> groups {};
    int groupCount = 0;
};

class TaskApplication {
public:
    virtual ~TaskApplication() = default;

    bool Start(); // once the rate groups exist
    virtual bool Init() = 0;
    virtual bool Schedule() = 0;

    // From any thread; the executive follows at its next full second. With an unknown id nothing runs.
    bool SelectSchedule(int id);
    const ScheduleRecord* GetSchedule() const { return current; }

    // AddSchedule selects its schedule, also one that it refuses as known. The other two add to the selected.
    bool AddSchedule(int id);
    bool AddRateGroup(int index);
    bool AddTask(int index, Task& task);

    static std::span<RateGroup* const> GetRateGroups(const ScheduleRecord* schedule);
    static std::span<Task* const> GetTasks(const ScheduleRecord* schedule, const RateGroup* group);

protected:
    void AddGroup(int index, std::initializer_list<Task*> tasks);

private:
    std::array<ScheduleRecord, 6> schedules;
    int scheduleCount = 0;
    std::atomic<ScheduleRecord*> current = nullptr;
};

class PfdApplication : public TaskApplication {
public:
    static PfdApplication& Instance();

    bool Init() override;
    bool Schedule() override;
};
