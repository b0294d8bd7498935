using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App;
using Lumo.Character;

namespace Lumo;

/// <summary>Says of drafts and posts how they were shot. They keep the name of the value.</summary>
public enum ShootType
{
    DEFAULT, SINGLE_FREE_SHOOT_PHOTO, SINGLE_FREE_SHOOT_VIDEO, MULTI_FREE_SHOOT_PHOTO, MULTI_FREE_SHOOT_VIDEO,
    MULTI_FAST_SHOOT_PHOTO, MULTI_FAST_SHOOT_VIDEO, WORLD_SHORTCUT_SHOOT_PHOTO, WORLD_SHORTCUT_SHOOT_VIDEO,
    WORLD_SHOOT_PHOTO, WORLD_SHOOT_VIDEO
}

/// <summary>The shoot that is under way: its kind, and whether it uses microphone and face capture.</summary>
public class ProduceStatusController : Singleton<ProduceStatusController>
{
    const float MessageSeconds = 2;

    public ShootType ShootType;

    /// <summary>Set while the selfie camera plays.</summary>
    public ProduceSelfieButton? produceSelfieButton;

    /// <summary>Set by a room: whether the others see now how the user turns for a selfie.</summary>
    public Func<bool>? SharesSelfies { get; set; }

    /// <summary>After every setting of <see cref="M_ProduceType"/>.</summary>
    public event Action<ProduceMode>? onProduceTypeChange;

    /// <summary>After every setting of <see cref="UseMicrophone"/>, for whoever lets others hear the user.</summary>
    public event Action<bool>? onMicrophoneChange;

    /// <summary>After every setting of the own avatar's state, for whoever tells the other players.</summary>
    public event Action<FaceCatchState>? onFaceCatchChange;

    /// <summary>A photo drops the music; no mode switches microphone and face capture off.</summary>
    public LumoProduceType M_ProduceType
    {
        get;
        set
        {
            if (value.produceMode == ProduceMode.photo) ProduceAudioManager.Instance.Clean();
            if (value.produceMode == ProduceMode.none)
            {
                UseMicrophone = false;
                UseFaceCatch = false;
            }

            field = value;
            onProduceTypeChange?.Invoke(value.produceMode);
        }
    } = new();

    public bool UseMicrophone
    {
        get;
        set
        {
            field = value;
            EngineLog.Info($"_useMicrophone = {value}");
            onMicrophoneChange?.Invoke(value);
        }
    }

    /// <summary>It does not start, or has been taken away. The shoot goes on without the user's voice.</summary>
    public void LoseMicrophone()
    {
        UseMicrophone = false;
        UIDialogManager.Instance.Toast(Locale.GetText("ProduceMicrophoneButton/Template/lost"), MessageSeconds);
    }

    /// <summary>Off also ends the selfie.</summary>
    public bool UseFaceCatch
    {
        get => OwnFaceCapture.InUse;
        set
        {
            OwnFaceCapture.InUse = value;
            EngineLog.Info($"_useFaceCatch = {value}");
            LumoFaceCaptureBridge.Instance.FaceCatching = value;
            if (!value) produceSelfieButton.OrNull()?.DestroySelf();
            SetFaceCatchModel(value ? FaceCatchState.usually : FaceCatchState.none);
        }
    }

    public void SetFaceCatchModel(FaceCatchState state)
    {
        CharacterManager.Instance.GetController().OrNull()?.faceDataSource.OrNull()?.M_FaceCatchState = state;
        onFaceCatchChange?.Invoke(state);
    }
}
