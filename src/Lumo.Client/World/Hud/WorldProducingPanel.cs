using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>Records a film of the world, from the moment it has come in.</summary>
public class WorldProducingPanel : BasePanel
{
    const float SlideSeconds = 0.3f;

    public Button exitButton;
    public SceneObject loading;
    public Label produceTypeText;
    public ProducePauseAndProgress pauseButtonSingle;

    StepExit _exit;
    LiveFilm? _film;

    static LumoProduceType Type => ProduceStatusController.Instance.M_ProduceType;

    static StepStateMachine? Steps => RoomManager.Instance.ActiveRoom?.RoomStepMachine;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        produceTypeText.Text = $"{Type}";
        pauseButtonSingle.Object.Active = false;
        _exit = new(this, leaving: () => _film?.CutOff());
    }

    public override void OnBeforeEnter() => StickersControl.Instance.CanvasRaycast = false;

    public override void OnEnter()
    {
        if (_film == null) Film().Forget();
    }

    public override void OnBeforeExit() => _film?.CutOff();

    public override void OnExit() => StickersControl.Instance.CanvasRaycast = true;

    /// <summary>What has been recorded until then is kept as a draft.</summary>
    public override bool CanPopPanel() => _exit.Ask();

    public override void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        Panels.PanelFinishedAnimation(this);
    }

    public override void StartExitAnimation() => Rect.MoveXTo(Rect.Area.Width, SlideSeconds).With(Ease.OutQuad)
        .OnDone(() => Panels.PanelFinishedAnimation(this));

    async Task Film()
    {
        var film = _film = new(
            pauseButtonSingle, Type.produceDuration, taken: () => loading.Active = exitButton.Object.Active = true);
        var outcome = await film.Record();
        if (!this || _exit.IsOpen) return;
        if (outcome == LiveFilm.Outcome.Finished)
        {
            Steps?.SetStateData(film.Work);
            await RoomStep.Next(this);
            return;
        }

        Say($"ProducingPanel/Template/{(outcome == LiveFilm.Outcome.CutOff ? "interrupted" : "notSaved")}");
        Close();
    }
}
