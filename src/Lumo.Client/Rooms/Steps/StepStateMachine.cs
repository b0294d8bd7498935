using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;
using static Lumo.CameraDirector;

namespace Lumo.App;

/// <summary>
/// Leads the user through the steps of a room. Each step is a full screen with the name of the step. While one move is
/// under way, others are ignored.
/// </summary>
public class StepStateMachine(StepStateMachineData data, LumoRoom room)
{
    /// <summary>The screen needs it after a return to the first step, before the next move makes sense.</summary>
    const float LoopSeconds = 0.7f;

    readonly OrderedDictionary<string, RoomStepState> _steps = [];
    readonly Dictionary<string, RoomStage> _stages = [];
    readonly Dictionary<string, IRoomStepCallback> _callbacks = [];
    bool _moving;

    /// <summary>Empty before the first step and after the user has gone back out of it.</summary>
    public string CurrentStateName
    {
        get;
        private set
        {
            if (field == value) return;
            field = value;
            M_RoomStage.OnEntered();
        }
    } = "";

    /// <summary>What the current step makes of events in the room.</summary>
    public RoomStage M_RoomStage => _stages.GetValueOrDefault(CurrentStateName) ?? new DefaultStage();

    static UIPanelManager Panels => UIPanelManager.Instance;

    string DefaultState => _steps.Keys.First();

    RoomStepState Current => _steps[CurrentStateName];

    IRoomStepCallback? Callback => _callbacks.GetValueOrDefault(CurrentStateName);

    public void InitCallback(
        Func<Task<bool>> toEntranceCall, Func<Task<bool>> toExitCall, Action? onQuitCall, object? enterData) =>
        (data.toEntranceCall, data.toExitCall, data.onQuitCall, data.enterData) =
            (toEntranceCall, toExitCall, onQuitCall, enterData);

    /// <summary>The first one is where the room begins. A name that is there already keeps its step.</summary>
    public void RegisterState(RoomStepState state, RoomStage stage)
    {
        if (!_steps.TryAdd(state.StatesName, state)) return;
        _stages[state.StatesName] = stage;
        if (_steps.Count == 1) state.LastStatesName = data.backPanel;
    }

    /// <summary>Leads from one step to the next. Nothing happens when one of them is not registered.</summary>
    /// <param name="backToState">Where the user gets who goes back from the next step.</param>
    /// <param name="nextCondition">None always holds; of several ways the first one counts.</param>
    public void BindStates(string state, string nextState, string backToState, Func<bool>? nextCondition = null)
    {
        string[] names = [state, nextState, backToState];
        if (!Array.TrueForAll(names, _steps.ContainsKey))
        {
            EngineLog.Warn("StepStateMachine.BindStates: " + string.Concat(names.Where(_steps.ContainsKey)));
            return;
        }

        var taken = new BindCondition();
        _steps[nextState].AddLastState(backToState, taken);
        _steps[state].AddNextState(nextState, taken, nextCondition);
    }

    /// <summary>
    /// Moves on. It does not wait for the end of a room, which may itself wait for whoever asks.
    /// </summary>
    /// <param name="panel">Who asks; may be empty.</param>
    public Task ToNextStates(string panel) => Move(panel, "ToNextStates failed", "current", () =>
    {
        if (CurrentStateName == "")
        {
            if (Panels.PushPanel(DefaultState, data.enterData)) CurrentStateName = DefaultState;
            else data.onQuitCall?.Invoke();
        }
        else if (Current.NextStatesName == "")
        {
            EndRound();
        }
        else if (Current.ToNextStep() is { Length: > 0 } next)
        {
            CurrentStateName = next;
        }

        return Task.CompletedTask;
    });

    /// <summary>Moves back; from the first step out of the room.</summary>
    /// <param name="panel">Who asks; may be empty.</param>
    public Task ToLastStates(string panel) => Move(panel, "ToLastStates failed", "exit", async () =>
    {
        if (CurrentStateName == "" || !Current.CanBack) return;
        if (CurrentStateName != DefaultState)
        {
            CurrentStateName = Current.ToLastStep();
            return;
        }

        if (!await data.toEntranceCall()) return;
        await LumoMessage.WaitForPanelChange();
        Current.ToLastStep();
        CurrentStateName = "";
        data.onQuitCall?.Invoke();
    });

    /// <summary>After the last step, or after one that has come to nothing: the room begins again, or it ends.</summary>
    public void EndRound()
    {
        if (room.isLoopRoom) ReturnToDefault().Forget();
        else QuitStateMachineToExit();
    }

    /// <summary>Begins again, without the pages that lie over the first step, unless the panel objects.</summary>
    public async Task ReturnToDefault()
    {
        if (Callback is { } panel)
        {
            await panel.PrepareExit();
            if (!panel.OnLoopRoom()) return;
        }

        await LumoMessage.WaitForPanelChange();
        if (Panels.GetCurrentPanelName() == DefaultState) return;
        ReturnToState(DefaultState);
        await Wait.Seconds(LoopSeconds);
    }

    /// <summary>Ends what the panel does, such as a film, before the room leaves it.</summary>
    public Task EndStep() => Callback?.PrepareExit() ?? Task.CompletedTask;

    /// <summary>Ends the room, as soon as no panel moves any more.</summary>
    public void QuitStateMachineToExit() => MessageQueue.Instance.Run(async () =>
    {
        await FinishMove();
        if (CurrentStateName != "") await Move(GoToExit);
    });

    /// <summary>Leads the user back to where the room was opened, as soon as no panel moves any more.</summary>
    public void QuitStateMachineToEntrance() => MessageQueue.Instance.Run(async () =>
    {
        EngineLog.Info("Quit Room!");
        await FinishMove();
        if (CurrentStateName == "") return;
        await EndStep();

        // Whoever is led out has not gone back for another take.
        NewWork.WantAll().Forget();
        if (CurrentStateName != DefaultState)
        {
            Panels.RemovePanelsTo(DefaultState);
            Panels.RemovePanelsTo(data.entrancePanel);
            CurrentStateName = DefaultState;
        }

        await ToLastStates(DefaultState);
    });

    /// <summary>Hands something to the panel of the step that comes next.</summary>
    public void SetStateData(object? stepData)
    {
        if (CurrentStateName != "") Current.SetNextData(stepData);
    }

    public void SetStateCallback(string state, IRoomStepCallback panel) => _callbacks[state] = panel;

    public void SetStateCanBack(string state, bool canBack) => _steps.GetValueOrDefault(state)?.CanBack = canBack;

    public bool GetStateCanBack(string state) => _steps.GetValueOrDefault(state)?.CanBack ?? true;

    /// <summary>The first step starts the whole room over.</summary>
    public void RestartCurrentStep()
    {
        if (Callback is not { } panel) return;
        if (CurrentStateName == DefaultState) room.RestartRoom(panel.OnRestart);
        else panel.OnRestart();
    }

    public void CheckDisconnection() => Callback?.OnDisconnect();

    public void ReturnToState(string state)
    {
        if (!_steps.ContainsKey(state)) return;
        Panels.RemovePanelsTo(state);
        CurrentStateName = state;
        Panels.EndPanel();
    }

    async Task GoToExit()
    {
        await EndStep();
        await data.toExitCall();
        await Wait.Frame();
        if (data.exitPanel == data.entrancePanel)
        {
            CheckDisconnection();
            Panels.RemovePanelsTo(data.entrancePanel);
            Panels.EndPanel();
        }
        else
        {
            CharacterManager.Instance.GetController().OrNull()?.Object.Active = true;
            CameraManager.Instance.GetController().OrNull()?.Object.Active = true;
            await Wait.Frame();
            await Wait.Frame();
            CameraDirector.Instance.SetCameraStatus(CameraStatus.Main, 0);
            Panels.PushPanel(data.exitPanel);
        }

        if (data.exitPanel == UIPanelManager.mainPanel) RoomManager.Instance.rootRoom = null;
        data.onQuitCall?.Invoke();
    }

    /// <summary>A step that is still about to open would else do so when the room has ended.</summary>
    async Task FinishMove()
    {
        while (_moving) await Wait.FrameEnd();
        await LumoMessage.WaitForPanelChange();
    }

    /// <summary>That another panel asks than the one of the step is noted, and the room moves all the same.</summary>
    Task Move(string panel, string fault, string state, Func<Task> move)
    {
        if (panel != "" && panel != CurrentStateName)
            EngineLog.Info($"{fault}: command send panel is <color=yellow>{panel}</color>, "
                + $"{state} state is <color=yellow>{CurrentStateName}</color>");
        return Move(move);
    }

    async Task Move(Func<Task> move)
    {
        if (_moving) return;
        _moving = true;
        try
        {
            await LumoMessage.WaitForPanelChange();
            await move();
        }
        finally
        {
            _moving = false;
        }
    }
}
