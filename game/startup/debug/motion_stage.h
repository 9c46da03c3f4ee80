// A fighter of the war, alone on a strip of ground. He keeps to one motion that loops, and plays any other when he is
// told to, with its sweeps and shots. What he is given to wear is given to his character in the game.
#pragma once
#include "game/war/effects.h"
#include "game/war/flight.h"

namespace vadrin::form {

class MotionStage {
public:
    static constexpr int CHARA_X = 60, CHARA_Y = 230;  // his feet

    /// Entries to choose from, and the chosen one.
    struct Choice {
        Vector<int> list;
        int index = 0;

        int Chosen() const { return list.ElementAt(index); }
        void Choose(int entry) { index = std::max(0, list.IndexOf(entry)); }  // else the first
    };

    /// He begins with the motions that were chosen for the one before, if he can do them.
    explicit MotionStage(int chara, const Ptr<const MotionStage> before = nullptr);

    const Fighter& GetFighter() const { return fighter_; }
    Character& GetCharacter() const { return *fighter_.GetCharacter(); }
    bool IsDrawn() const { return fighter_.Check(Fighter::FLAG_DROW); }
    bool IsPlaying() const { return actionRun_; }
    const Choice& GetBaseMotions() const { return base_; }
    const Choice& GetActionMotions() const { return action_; }
    const Vector<Flight>& GetFlights() const { return flight_; }

    void Equip(int position, int item);  // -1: nothing. He rides what can be ridden
    void ToggleDrawn();
    void TogglePosture();  // a rider stays in the saddle
    void StepBaseMotion(int step);
    void StepActionMotion(int step);
    void Play();

    void Update();
    void Draw(Graphics& g);

private:
    void UpdateActionMotion() { UpdateActionMotion(base_.list.IsEmpty() ? 0 : base_.Chosen()); }
    void UpdateActionMotion(int baseMotion);
    bool CanDo(int motionId) const;
    void SetDrawn(bool drawn);
    void Rewind();
    void Stop();
    void StepPlay();
    void Release(int motionId, const Sprite& marker);
    void EndPlay(int motionId);
    void DrawFighter(Graphics& g, int motionId);
    Ptr<MotionData> GetMotion(int motionId) const {
        return Game().GetMotion(GetCharacter(), motionId, IsDrawn());
    }

    Fighter fighter_;
    Ref<Fighter> mount_;
    Choice base_, action_;
    bool actionRun_ = false;
    bool rewound_ = false;  // the first frame of a motion is shown, too
    Effects effect_;
    Vector<Flight> flight_;
};

}  // namespace vadrin::form
