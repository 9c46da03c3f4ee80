// Something that takes some frames: a number that says what to do, its parameters and the frames it has run.
// Tasks of a chain run one after another, the chains of a task's children side by side. A TaskController runs
// them; each task is held by the one before it.
#pragma once
#include <any>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/geometry.h"
#include "framework/core/id.h"
#include "framework/core/java/array.h"
#include "framework/core/java/ref.h"

namespace tovan::orrin::task {

class Task;

/// For a body that is written as a time line: `if (t.Check(10)) ... if (t.Check(5)) ... if (t.End(1)) ...`
class TaskFrameChecker {
public:
    /// Whether the task is in the next section, of so many frames. One of length 0 lasts its first frame.
    bool Check(int32_t length);
    /// The same for the last section, which has no end.
    bool End(int32_t length);
    bool IsFinished() const;  // the task has outlived all sections so far

    int32_t Frame() const { return sectionFrame_; }  // since the start of the last checked section
    int32_t Length() const { return length_; }       // of all sections so far
    operator int32_t() const { return Frame(); }

private:
    friend class TaskController;
    void Init(const Task& task);

    Ptr<const Task> task_;
    int32_t frame_ = 0;  // since the start of the next section
    int32_t sectionFrame_ = 0;
    int32_t length_ = 0;
};

class Task final : public ISerializable {
public:
    /// What the body tells whoever draws the task.
    struct PaintInfo final : ISerializable {
        explicit PaintInfo(bool autoReset) : AutoReset(autoReset) {}
        void Reset() { *this = PaintInfo(AutoReset); }
        void SetSeb(int32_t seb, int32_t frame) { Seb = seb, Frame = frame; }
        void Serialize(OutputStream& os) const override;
        void Deserialize(InputStream& is) override;

        PointF Pos;
        int32_t Seb = -1, Frame = -1, Dir = -1, State = -1;
        Array<int32_t> Args;
        bool AutoReset;  // before every run
    };

    /// Any shared object. It is saved with its task when it is an ISerializable.
    class Option {
    public:
        Option() = default;
        template <class T>
        Option(Ref<T> object) {
            if constexpr (std::is_base_of_v<ISerializable, T>) {
                saved_ = object;
            } else if (object) {
                unsaved_ = object;
            }
        }
        explicit operator bool() const { return saved_ || unsaved_.has_value(); }
        /// None when it is of another class.
        template <class T>
        Ref<T> As() const {
            const auto* object = std::any_cast<Ref<T>>(&unsaved_);
            return object ? *object : saved_.As<T>();
        }

    private:
        friend class Task;
        Ref<ISerializable> saved_;
        std::any unsaved_;
    };

    /// Only options of registered classes are written and read; `Id` is one. The name goes into the TextTable
    /// and its number into the data, so whoever keeps tasks for another run keeps that table, too.
    template <class T>
    static void RegistOptionType(const std::string& name) {
        RegistOptionType(name, typeid(T), [] { return MakeRef<T>(); });
    }

    Task() = default;
    explicit Task(util::Id id, Array<int32_t> ints = {}, Array<int64_t> longs = {},
                  Array<float> floats = {}, Array<std::optional<std::string>> strs = {},
                  Option option = {});
    ~Task() override;
    Task(const Task&) = delete;
    Task& operator=(const Task&) = delete;

    int32_t& operator[](int32_t index) { return I[index]; }
    int32_t Length() const { return I.Length(); }
    int32_t Count() const { return count_; }  // like Frame, but no body can set it back
    bool IsLive() const { return Id.Value() != util::Id::Empty.Value(); }
    std::string ToString() const;

    /// With the tasks after it and all their children. Damaged data throw an IOException.
    void Serialize(OutputStream& os) const override;
    void Deserialize(InputStream& is) override;

    util::Id Id;         // Id::Empty: nothing to do, or finished
    int32_t Frame = -1;  // 0 in the first run
    Array<int32_t> I;
    Array<int64_t> L;
    Array<float> F;
    Array<std::optional<std::string>> S;
    Option Opt;
    Ref<Task> Next;
    std::vector<Ref<Task>> Childs;  // the first task of each chain
    std::optional<PaintInfo> Paint;
    TaskFrameChecker FrameChecker;  // starts anew before every run

private:
    friend class TaskController;

    static void RegistOptionType(const std::string& name, const std::type_info& type,
                                 std::function<Ref<ISerializable>()> make);
    // What is stored before and after the rest of the chain
    void WriteFront(OutputStream& os) const;
    void WriteBack(OutputStream& os) const;
    void ReadFront(InputStream& is);
    void ReadBack(InputStream& is);

    int32_t count_ = -1;
};

}  // namespace tovan::orrin::task
