// Runs a chain of tasks, one frame at a call. Only the first task of a chain runs: its children first, then the
// body that all tasks of the controller share. It leaves when it has finished and its children have, too, and the
// next one runs in that same frame. One thread only.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "framework/shell/tasks/task.h"

namespace tovan::orrin::task {

class TaskController : public ISerializable {
public:
    /// One frame of `task`; sets `finish` to end it. Without a body every task ends in its first frame.
    using DoTaskDelegate =
        std::function<void(TaskController& controller, Task& task, bool& finish)>;

    explicit TaskController(DoTaskDelegate method = {}) : doTask_(std::move(method)) {}
    void SetDoTaskMethod(DoTaskDelegate method) { doTask_ = std::move(method); }

    /// What the body throws is logged and goes on to the caller.
    void Update();

    /// After the task added last or, from the body, after the running one; else at the end of the chain.
    virtual Ref<Task> Add(Ref<Task> task);
    void BeginInsert() { beginInsert_ = true; }  // the next task goes before all others
    /// Tasks added between the two are a new chain of children of the task added last, or of the running one.
    void BeginChilds();
    void EndChilds();
    /// Finishes the task; its children go on.
    void Remove(Task& task) { task.Id = Id::Empty; }
    virtual void Clear() { first_ = pointer_ = nullptr; }

    // In the whole tree: a task comes before its children, and these before the next task.
    Ref<Task> Search(int32_t id) const;
    std::vector<Ref<Task>> SearchAll(int32_t id) const;

    // Of the top chain
    const Ref<Task>& First() const { return first_; }
    const Id& FirstId() const { return first_ ? first_->Id : Id::Empty; }
    Ref<Task> Last() const;
    bool Empty() const { return !first_; }
    int32_t GetTotal() const;
    std::string ToString() const;

    /// The tasks alone. Data without a task, and damaged data, leave the chain as it is.
    void Serialize(OutputStream& os) const override;
    void Deserialize(InputStream& is) override;

protected:
    // Around every update that has a task to run
    virtual void OnBeginTask() {}
    virtual void OnEndTask() {}

private:
    bool Update(const Ref<Task>& task);  // true: it may leave its chain
    void RunBody(Task& task);

    Ref<Task> first_;
    Ref<Task> pointer_;             // after which Add puts its task
    std::vector<Ref<Task>> stack_;  // the parents of the open chains of children
    bool beginInsert_ = false;
    DoTaskDelegate doTask_;
};

}  // namespace tovan::orrin::task
