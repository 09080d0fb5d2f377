#pragma once
// What someone on the field is doing. States hold nothing of their owners: one instance serves all.

#include <utility>

template <class Owner>
class QXState {
  public:
    virtual ~QXState() = default;
    virtual void Enter(Owner&) {}
    virtual void Exit(Owner&) {}
    virtual void Execute(Owner&, float seconds) = 0;
};

template <class State>
State* theState() {
    static State state;
    return &state;
}

template <class Owner>
class QXStateMachine {
  public:
    QXStateMachine(Owner& owner, QXState<Owner>* first) : owner_(owner), current_(first) {}
    virtual ~QXStateMachine() = default;

    QXState<Owner>* current() const { return current_; }
    QXState<Owner>* previous() const { return previous_; }
    template <class State>
    bool is() const {
        return current_ == theState<State>();
    }
    void execute(float seconds) { current_->Execute(owner_, seconds); }

    virtual void ChangeState(QXState<Owner>* state) {
        if (state == current_) return;
        previous_ = std::exchange(current_, state);
        if (previous_) previous_->Exit(owner_);
        // What hears of it may have sent the owner elsewhere.
        if (state && current_ == state) state->Enter(owner_);
    }

  protected:
    Owner& owner_;

  private:
    QXState<Owner>* current_;
    QXState<Owner>* previous_ = nullptr;
};
