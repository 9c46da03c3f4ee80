// A task and its bytes. A chain may be of any length: nothing here recurses along one.
#include "framework/shell/tasks/task.h"

#include <algorithm>
#include <typeindex>

#include "framework/core/stream_util.h"
#include "framework/text/text_table.h"

namespace tovan::orrin::task {

namespace {

// Fits a task with nothing in it: four flags of one byte, three numbers and four array lengths of
// four bytes, 4 + 12 + 16 = 32.
constexpr int32_t SMALLEST_TASK = 32;  // bytes

struct OptionType {
    std::string name;
    std::type_index type;
    std::function<Ref<ISerializable>()> make;
};

// A static inside the function exists from the first call on, so types can be registered even
// while other globals are still being set up.
std::vector<OptionType>& OptionTypes() {
    static std::vector<OptionType> types{
        {"tovan.orrin.util.Id", typeid(Id), [] { return MakeRef<Id>(); }}};
    return types;
}

void WriteOption(OutputStream& os, const ISerializable& option) {
    // Compares the exact dynamic type: an object of a class derived from a registered one is not
    // found.
    const auto found =
        std::ranges::find(OptionTypes(), std::type_index(typeid(option)), &OptionType::type);
    if (found == OptionTypes().end())
        throw IOException(ClassName(typeid(option)) + " is not registered as a task's option");
    StreamUtil::WriteInt(os, TextTable::Regist(found->name));
    StreamUtil::WriteObject(os, &option);
}

Ref<ISerializable> ReadOption(InputStream& is) {
    const std::optional<std::string> name = TextTable::Get(StreamUtil::ReadInt(is));
    // A number without a text gives an empty optional, which equals no name and so ends in the
    // exception below.
    const auto found = std::ranges::find(OptionTypes(), name, &OptionType::name);
    if (found == OptionTypes().end()) throw IOException("a task has an option of an unknown type");
    // The flag that WriteObject puts in front of an object.
    if (!StreamUtil::ReadBoolean(is)) return nullptr;
    Ref<ISerializable> option = found->make();
    option->Deserialize(is);
    return option;
}

/// Children do take stack: a tree deeper than any real one is neither written nor read.
class Nesting {
public:
    Nesting() {
        // Thrown before counting, since the destructor does not run for a failed constructor. 256
        // levels may be open at once in a thread; the next one throws.
        if (depth_ == DEEPEST) throw IOException("tasks are nested too deeply");
        ++depth_;
    }
    ~Nesting() { --depth_; }
    Nesting(const Nesting&) = delete;
    Nesting& operator=(const Nesting&) = delete;

private:
    static constexpr int DEEPEST = 256;
    static inline thread_local int depth_ = 0;
};

}  // namespace

// --- The time line

void TaskFrameChecker::Init(const Task& task) {
    // Only the pointer is kept, and IsFinished reads Frame through it, so the task must outlive
    // its use here.
    task_ = &task;
    frame_ = task.Frame;
    length_ = 0;
}

// Moves the time line past one section, whatever it returns, so sections must be asked in the same
// order and none skipped. True from the section's first frame on; a length of 0 is true in exactly
// one frame.
bool TaskFrameChecker::End(int32_t length) {
    sectionFrame_ = frame_;
    frame_ -= length;
    length_ += length;
    return length == 0 ? sectionFrame_ == 0 : sectionFrame_ >= 0;
}

// True only inside the section. With Frame 12 and sections of 10 and 5, the first call sees 12 and
// fails; the second sees 2 and succeeds.
bool TaskFrameChecker::Check(int32_t length) {
    return End(length) && (length == 0 || sectionFrame_ < length);
}

// Counts the sections asked so far, so it belongs after the last of them.
bool TaskFrameChecker::IsFinished() const { return task_->Frame >= length_; }

// --- The task

Task::Task(util::Id id, Array<int32_t> ints, Array<int64_t> longs, Array<float> floats,
           Array<std::optional<std::string>> strs, Option option)
    : Id(std::move(id)),
      I(std::move(ints)),
      L(std::move(longs)),
      F(std::move(floats)),
      S(std::move(strs)),
      Opt(std::move(option)) {}

// Takes the chain apart from the front while this task is the sole owner of the next one. Each
// task dies with an empty Next, so destructors do not nest. A task held elsewhere ends the loop
// and keeps its rest.
Task::~Task() {
    while (Next.Shared().use_count() == 1) Next = std::exchange(Next->Next, nullptr);
}

std::string Task::ToString() const {
    return "[" + Id.ToString() + ",Frame=" + std::to_string(Frame) + "] ";
}

void Task::RegistOptionType(const std::string& name, const std::type_info& type,
                            std::function<Ref<ISerializable>()> make) {
    // Registering a name again replaces its former entry.
    std::erase_if(OptionTypes(), [&name](const OptionType& known) { return known.name == name; });
    OptionTypes().push_back({name, type, std::move(make)});
}

// --- Bytes. The rest of the chain stands in the middle of each task: first come all fronts, then all backs
// from the last task to the first.

void Task::Serialize(OutputStream& os) const {
    const Nesting nesting;
    // For a chain A, B the bytes are front A, front B, back B, back A, the order that recursion
    // would give, without its stack.
    std::vector<const Task*> chain;
    for (const Task* task = this; task; task = task->Next.Get()) {
        task->WriteFront(os);
        chain.push_back(task);
    }
    for (; !chain.empty(); chain.pop_back()) chain.back()->WriteBack(os);
}

void Task::Deserialize(InputStream& is) {
    const Nesting nesting;
    std::vector<Task*> chain;
    // ReadFront hangs an empty task on Next when another follows, and the next turn fills it.
    for (Task* task = this; task; task = task->Next.Get()) {
        task->ReadFront(is);
        chain.push_back(task);
    }
    for (; !chain.empty(); chain.pop_back()) chain.back()->ReadBack(is);
}

// Order and types must match ReadFront field by field, as nothing in the bytes names the fields.
void Task::WriteFront(OutputStream& os) const {
    StreamUtil::WriteObject(os, &Id);
    StreamUtil::WriteInt(os, Frame);
    StreamUtil::WriteInt(os, count_);
    StreamUtil::WriteArray(os, I);
    StreamUtil::WriteArray(os, L);
    StreamUtil::WriteArray(os, F);
    StreamUtil::WriteArray(os, S);
    StreamUtil::WriteBoolean(os, Opt.saved_ != nullptr);
    if (Opt.saved_) WriteOption(os, *Opt.saved_);
    StreamUtil::WriteBoolean(os, Next != nullptr);
}

void Task::ReadFront(InputStream& is) {
    // An absent id has no bytes after its flag, so the old value must be cleared first.
    Id = util::Id::Empty;
    if (StreamUtil::ReadBoolean(is)) Id.Deserialize(is);
    Frame = StreamUtil::ReadInt(is);
    count_ = StreamUtil::ReadInt(is);
    I = StreamUtil::ReadArray<int32_t>(is);
    L = StreamUtil::ReadArray<int64_t>(is);
    F = StreamUtil::ReadArray<float>(is);
    S = StreamUtil::ReadArray<std::optional<std::string>>(is);
    Opt = StreamUtil::ReadBoolean(is) ? Option(ReadOption(is)) : Option();
    Next = StreamUtil::ReadBoolean(is) ? MakeRef<Task>() : nullptr;
}

void Task::WriteBack(OutputStream& os) const {
    StreamUtil::WriteInt(os, static_cast<int32_t>(Childs.size()));
    // Each child writes its own chain too, one level of Nesting deeper.
    for (const Ref<Task>& child : Childs) child->Serialize(os);
    StreamUtil::WriteObject(os, Paint ? &*Paint : nullptr);
}

void Task::ReadBack(InputStream& is) {
    // The task may have been in use before; its old children must not stay among those read.
    Childs.clear();
    for (int32_t left = StreamUtil::ReadCount(is, SMALLEST_TASK); left > 0; --left)
        Childs.emplace_back(MakeRef<Task>())->Deserialize(is);
    Paint.reset();
    // The flag is false for the null pointer that WriteBack passes when there is no Paint.
    if (StreamUtil::ReadBoolean(is)) Paint.emplace(true).Deserialize(is);
}

void Task::PaintInfo::Serialize(OutputStream& os) const {
    StreamUtil::WritePointF(os, Pos);
    for (int32_t number : {Seb, Frame, Dir, State}) StreamUtil::WriteInt(os, number);
    StreamUtil::WriteArray(os, Args);
    StreamUtil::WriteBoolean(os, AutoReset);
}

void Task::PaintInfo::Deserialize(InputStream& is) {
    Pos = StreamUtil::ReadPointF(is);
    // Pointers, so that the loop fills the fields themselves; their order must be that of
    // Serialize.
    for (int32_t* number : {&Seb, &Frame, &Dir, &State}) *number = StreamUtil::ReadInt(is);
    Args = StreamUtil::ReadArray<int32_t>(is);
    AutoReset = StreamUtil::ReadBoolean(is);
}

}  // namespace tovan::orrin::task
