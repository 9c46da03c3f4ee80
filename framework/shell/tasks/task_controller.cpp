/*
 * Update moves a chain of tasks on by a frame, and Add, BeginChilds and EndChilds build it. They
 * meet in pointer_, the place behind which Add inserts: the task added last or, while a body runs,
 * the running one. So a body can queue work right behind itself while the chain is being run. The
 * other methods walk the tasks to search, count, print or store them.
 */
#include "framework/shell/tasks/task_controller.h"

#include "framework/core/log.h"
#include "framework/core/stream_util.h"
#include "framework/shell/app/reset_scope.h"

namespace tovan::orrin::task {

namespace {

void Collect(const Ref<Task>& chain, int32_t id, std::vector<Ref<Task>>& found) {
    for (Ref<Task> task = chain; task; task = task->Next) {
        if (task->Id == id) found.push_back(task);
        for (const Ref<Task>& child : task->Childs) Collect(child, id, found);
    }
}

}  // namespace

// --- Running

void TaskController::Update() {
    if (!first_) return;
    OnBeginTask();
    // The local Ref keeps the task alive while it runs, even if its body clears the chain.
    while (const Ref<Task> task = first_) {
        if (!Update(task)) break;
        if (first_ == task) first_ = task->Next;  // else the body has put another one first
    }
    OnEndTask();
}

bool TaskController::Update(const Ref<Task>& task) {
    std::vector<Ref<Task>>& chains = task->Childs;
    for (size_t i = 0; i < chains.size();) {
        const Ref<Task> child = chains[i];
        if (!Update(child)) {
            ++i;
        } else if (child->Next) {
            // The index stays, so the next task of this child chain runs in the same frame. at()
            // checks the index again because the child's body may have changed the list.
            chains.at(i) = child->Next;
        } else {
            std::erase(chains, child);
        }
    }
    if (task->IsLive()) {
        // While the body runs, Add inserts behind this task.
        const ResetScope running(pointer_, task);
        RunBody(*task);
    }
    // Children that the body has just added keep the task in its chain; they first run in the next
    // frame.
    return !task->IsLive() && chains.empty();
}

void TaskController::RunBody(Task& task) {
    ++task.Frame;
    ++task.count_;
    if (task.Paint && task.Paint->AutoReset) task.Paint->Reset();
    task.FrameChecker.Init(task);
    // Without a body this is true from the start, so Remove follows at once.
    bool finish = !doTask_;
    try {
        if (doTask_) doTask_(*this, task, finish);
    } catch (const std::exception& error) {
        Log::Info("タスクの実行に失敗しました:" + task.ToString() + " : " + error.what());
        throw;
    }
    if (finish) Remove(task);
}

// --- Building

Ref<Task> TaskController::Add(Ref<Task> task) {
    // The exchange stands first so that the request of BeginInsert is used up even when the chain
    // is empty.
    if (std::exchange(beginInsert_, false) || !first_) {
        if (first_) task->Next = first_;
        first_ = task;
    } else if (pointer_) {
        // With A, C in the chain and pointer_ at A, adding B gives A, B, C.
        task->Next = std::exchange(pointer_->Next, task);
    } else {
        Last()->Next = task;
    }
    pointer_ = task;
    return task;
}

// A chain of children begins with an empty task, so that Add has one to put the first real one after.
void TaskController::BeginChilds() {
    if (!first_) Add(MakeRef<Task>());
    // With no pointer_, as after Deserialize, the first task becomes the parent.
    const Ref<Task> parent = stack_.emplace_back(pointer_ ? pointer_ : first_);
    pointer_ = parent->Childs.emplace_back(MakeRef<Task>());
}

void TaskController::EndChilds() {
    if (stack_.empty()) return;
    // Back at the parent, so the next Add goes behind it and not into its children.
    pointer_ = stack_.back();
    stack_.pop_back();
}

// --- Asking

Ref<Task> TaskController::Search(int32_t id) const {
    const std::vector<Ref<Task>> found = SearchAll(id);
    return found.empty() ? nullptr : found.front();
}

std::vector<Ref<Task>> TaskController::SearchAll(int32_t id) const {
    std::vector<Ref<Task>> found;
    Collect(first_, id, found);
    return found;
}

Ref<Task> TaskController::Last() const {
    Ref<Task> last = first_;
    while (last && last->Next) last = last->Next;
    return last;
}

int32_t TaskController::GetTotal() const {
    int32_t total = 0;
    for (const Task* task = first_.Get(); task; task = task->Next.Get()) ++total;
    return total;
}

std::string TaskController::ToString() const {
    std::string lines;
    int index = 0;
    for (const Task* task = first_.Get(); task; task = task->Next.Get(), ++index)
        lines += (index == 0 ? "[" : "\n[") + std::to_string(index) + "] " + task->ToString();
    return lines;
}

// --- Bytes

void TaskController::Serialize(OutputStream& os) const { StreamUtil::WriteObject(os, first_); }

void TaskController::Deserialize(InputStream& is) {
    // Read completely before first_ is touched, so an exception leaves the old chain in place.
    const Ref<Task> read = StreamUtil::ReadObject<Task>(is);
    if (!read) return;
    first_ = read;
    pointer_ = nullptr;  // it was a task of the old chain
}

}  // namespace tovan::orrin::task
