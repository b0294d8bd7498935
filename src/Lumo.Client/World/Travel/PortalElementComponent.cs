using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.World.Element;

/// <summary>
/// The way to another map, whose picture it shows. Who walks into it is told by the server where it leads; the user then
/// decides.
/// </summary>
public class PortalElementComponent : OwnAvatarArea
{
    /// <summary>The brightest channel of a colour that is not overexposed.</summary>
    const float Brightest = 191;

    const float TintSeconds = 2;

    /// <summary>Metres of the picture.</summary>
    const float HalfWidth = 1.5f;

    static readonly WebTextureLoader Pictures = new(8);

    /// <summary>Of frames and faces; each has its own copy.</summary>
    static Material? _glass;

    public Renderer MapFrame, MapImageFront, MapImageBack;
    public RichLabel iconText;

    Texture? _picture;
    Color? _usual;
    bool _interacting, _isInside;

    /// <summary>Where another screen has hidden the own avatar.</summary>
    Vector3? _hiddenAt;

    static PortalElementComponent() => Loop.OnReset(Pictures.CleanCache);

    static LumoCharaCon? Own => CharacterManager.Instance.GetController();

    /// <summary>
    /// The user does not steer: somebody walks them by the hand, or they are on the way to what they have tapped.
    /// </summary>
    static bool PassesBy => Own.OrNull() is { movementController.IsPathfind: true } or { movementController.IsLed: true };

    /// <summary>Asks where it leads.</summary>
    public async Task PortalElementInteraction()
    {
        if (_interacting) return;
        _interacting = true;
        try
        {
            JoyStick.HaltCurrent();
            await LumoNetworkManager.Instance.InteractPortal(Id);
            JoyStick.HaltCurrent();
        }
        finally
        {
            _interacting = false;
        }
    }

    /// <summary>
    /// Every portal hears of all of them. Whom another screen hides may have something there that would be lost. Who is led
    /// by the hand is asked from afar, others may have walked on.
    /// </summary>
    public void ReceiveInteractResponse(PortalChangeData change)
    {
        if (change is not { mapInfo: { } map } || change.portalID != Id) return;
        if (Own.OrNull() is { Object.ActiveInScene: true } own && (_isInside || own.movementController!.IsLed))
            UIDialogManager.Instance.ShowPortalPopup((map, Id));
    }

    public override void OnUpdateElement(MapElement data)
    {
        base.OnUpdateElement(data);
        UIDialogManager.Instance.ClosePortalPopup();
        Observe<PortalChangeData>(LumoNotification.PORTALINFOCHANGE, nameof(ReceiveInteractResponse));
    }

    public override void OnDestoryElement()
    {
        LumoNetworkManager.Instance.OrNull()?.RemoveNoticeObserver(LumoNotification.PORTALINFOCHANGE, this);
        Pictures.UnrefTexture(_picture);
        _picture = null;
        UIDialogManager.Instance.ClosePortalPopup();
        base.OnDestoryElement();
    }

    /// <summary>Who arrives here from another map stands in it already, before the element is active.</summary>
    protected override void Entered()
    {
        _isInside = true;
        var returned = _hiddenAt is { } place && Own.OrNull() is { } own && Maths.Near(place, own.Node.Position);
        _hiddenAt = null;
        if (ElementActive && !returned && !PassesBy) PortalElementInteraction().Forget();
    }

    /// <summary>Whom another screen hides does not walk away, and has been asked already.</summary>
    protected override void Left()
    {
        _isInside = false;
        _hiddenAt = Own.OrNull() is { Object.ActiveInScene: false } own ? own.Node.Position : null;
    }

    protected override void TrySetExtraData(MapElement data) => Dress(data.PortalExtra).Forget();

    protected override void OnCreated()
    {
        base.OnCreated();
        Observe<PortalChangeData>(LumoNotification.PORTALINFOCHANGE, nameof(ReceiveInteractResponse));
    }

    /// <summary>The name turns to the side from which it is looked at.</summary>
    protected override void OnView()
    {
        if (!iconText || Camera.Main.OrNull() is not { } camera) return;
        var sign = iconText.Node;
        var fromBehind = Vector3.Dot(camera.Node.Position - sign.Position, sign.Forward) > 0;
        if (fromBehind) sign.LocalAngles += new Vector3(0, 180, 0);
        ShowPicture(!HidesOwnAvatar(camera.Node.Position));
    }

    /// <summary>The camera has gone backwards through the picture, before which the user stands.</summary>
    bool HidesOwnAvatar(Vector3 camera)
    {
        if (!MapImageFront || Own.OrNull() is not { } own) return false;
        var (place, across) = (MapImageFront.Node.Position, Node.Forward);
        var (avatar, behind) = (Vector3.Dot(own.Node.Position - place, across), Vector3.Dot(camera - place, across));
        if (avatar * behind >= 0) return false;
        var passed = Vector3.Lerp(own.Node.Position, camera, avatar / (avatar - behind));
        return ((passed - place) with { Y = 0 }).Length() < HalfWidth;
    }

    void ShowPicture(bool shown)
    {
        foreach (var face in (ReadOnlySpan<Renderer>)[MapImageFront, MapImageBack]) face.OrNull()?.Enabled = shown;
    }

    async Task Dress(PortalExtra? look)
    {
        iconText.OrNull()?.Text = DisplayName;
        if (look == null) return;
        Tint(look.BorderColorA);
        var picture = await Pictures.GetTexture(look.Picture != "" ? look.Picture : Addresses.PortalPicture);
        if (!Alive)
        {
            Pictures.UnrefTexture(picture);
            return;
        }

        // Without a new one the portal goes on showing the old one, which must not be freed.
        if (!picture) return;
        Pictures.UnrefTexture(_picture);
        _picture = picture;
        ShowOn(MapImageFront, picture, -Node.Right);
        ShowOn(MapImageBack, picture, Node.Right);
    }

    /// <summary>The models of the maps come with plain faces.</summary>
    static Material Glass(Renderer part)
    {
        if (part.SharedMaterials is not [{ Shader: "portal" }])
            part.SharedMaterials = [_glass = _glass.OrNull() ?? new Material("portal")];
        return part.Materials[0];
    }

    /// <param name="face">One side of the portal.</param>
    /// <param name="picture">As high as the face.</param>
    /// <param name="across">To the right of who looks at it.</param>
    static void ShowOn(Renderer face, Texture picture, Vector3 across)
    {
        if (!face) return;
        var (material, area) = (Glass(face), face.Bounds);
        material.SetVector("_picture_center", new(area.Center, 1 / area.Size.Y));
        material.SetVector("_picture_across", new(across, 0));
        material.SetTexture("_base_texture", picture);
    }

    /// <summary>The frame takes the colour at the brightness that it has.</summary>
    void Tint(IReadOnlyList<uint> channels)
    {
        if (channels is not [var red, var green, var blue, var alpha, ..] || !MapFrame) return;
        var material = Glass(MapFrame);
        var now = material.GetColor("_base_color");
        var usual = _usual ??= now;
        var exposure = Math.Max(Math.Max(usual.R, usual.G), usual.B) / Brightest;
        var goal = new Color(red * exposure, green * exposure, blue * exposure, alpha / 255f);
        Tween.To(() => material.GetColor("_base_color"), color => material.SetColor("_base_color", color), goal,
            TintSeconds, this);
    }
}
