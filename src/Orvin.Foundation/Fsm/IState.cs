/*
 * Behaviour of one state, driven by FSM: OnExit of the old state runs before OnEnter of the new.
 */
namespace Orvin.Foundation.FSM;

public interface IState
{
    void OnEnter();

    void OnExit();

    void OnUpdate(float deltaTime);
}
