/*
 * Polls keys and fields once a frame. A changed pair of avatar and configuration starts a load
 * that is not waited for, while the flight is a state kept in moving: StartFlight sets it and Fly
 * clears it near the end. The motion managers are optional, and their keys do nothing without
 * them.
 */
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo;

/// <summary>
/// A scene for trying two avatars: shows them as their configurations say, flies past them on E, has them stand still again on
/// A and S, and writes down how the user's own avatar looks on Space.
/// </summary>
public class UseFaceFile : SingletonMono<UseFaceFile>
{
    /// <summary>
    /// The flight covers a share of the remaining way, so it may only approach its end; this
    /// distance counts as arrival.
    /// </summary>
    const float Near = 0.1f;

    public Camera cam;

    /// <summary>The share of the way that the camera makes in a second.</summary>
    public float speed;

    public Vector3 startPosition, startRotation, endPosition, endRotation;
    public CharacterAssetController firstCharacter, secondCharacter;
    public TextAsset characterConfig, secondcharacterConfig;
    public ProduceActionsController? actionManager1, actionManager2;

    (CharacterAssetController, TextAsset) _first, _second;

    public bool moving { get; private set; }

    public Task LoadConfig() => Load(firstCharacter, characterConfig);

    public Task LoadConfig2() => Load(secondCharacter, secondcharacterConfig);

    /// <param name="i">1 or 2.</param>
    public void ResetAnimation(int i)
    {
        var motions = i switch { 1 => actionManager1, 2 => actionManager2, _ => null };
        motions?.ReturnDefault();
    }

    protected override void OnFrame()
    {
        if (Input.KeyDown(Key.E)) StartFlight();
        // Comes after the E key, so a new flight takes its first step in the same frame. The clamp
        // keeps a long frame from overshooting the end.
        if (moving) Fly(Maths.Clamp01(speed * Clock.Delta));
        if (Input.KeyDown(Key.A) && firstCharacter) ResetAnimation(1);
        if (Input.KeyDown(Key.S) && secondCharacter) ResetAnimation(2);
        // The known pair starts out empty, so avatars set in the scene load in the first frame.
        if (Changed(ref _first, (firstCharacter, characterConfig))) LoadConfig().Forget();
        if (Changed(ref _second, (secondCharacter, secondcharacterConfig))) LoadConfig2().Forget();
        if (Input.KeyDown(Key.Space)) WriteOwn();
    }

    static async Task Load(CharacterAssetController avatar, TextAsset config)
    {
        if (avatar && config) await avatar.LoadCharacter(JsonText.Read<CharacterConfig>(config.Text));
    }

    /// <summary>
    /// Notes the new pair before the load begins, so a slow or failed load is not started again in
    /// the next frame.
    /// </summary>
    static bool Changed(
        ref (CharacterAssetController, TextAsset) known, (CharacterAssetController, TextAsset) now)
    {
        if (known == now) return false;
        known = now;
        return true;
    }

    static void WriteOwn()
    {
        if (CharacterManager.Instance.SelfAssetController.OrNull() is not { } own) return;
        // Drops path separators, colons and null characters, so that the name stays a single file
        // name: "a/b:c" becomes "abc".
        var name = string.Concat($"{DataManager.Instance.userInfo?.name}".Split('/', '\\', ':', '\0'));
        var file = Path.Combine(Folders.Data, $"{name}.txt");
        SafeFile.Write(file, own.GetCharacterConfigJson());
        EngineLog.Info(file);
    }

    void StartFlight()
    {
        moving = true;
        (cam.Node.Position, cam.Node.LocalRotation) = (startPosition, Maths.FromAngles(startRotation));
    }

    /// <summary>
    /// With a speed of 2 and a frame of 0.05 seconds the share is 0.1, so 10 units of remaining way
    /// shrink to 9, then to 8.1.
    /// </summary>
    void Fly(float share)
    {
        cam.Node.Rotation = Quaternion.Lerp(cam.Node.Rotation, Maths.FromAngles(endRotation), share);
        cam.Node.Position = Vector3.Lerp(cam.Node.Position, endPosition, share);
        moving = Vector3.Distance(cam.Node.Position, endPosition) > Near;
    }
}
