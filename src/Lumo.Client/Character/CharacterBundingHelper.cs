namespace Lumo.Character;

/// <summary>A target for cameras: it follows the own avatar, at the height of its head when it stands.</summary>
public class CharacterBundingHelper : Component
{
    bool _calculate;
    float _height;

    public void StartCalculate()
    {
        _calculate = true;
        OnFrame();
    }

    /// <summary>It goes on following, at the last height. An avatar that was just turned is followed at once.</summary>
    public void StopCalculate()
    {
        _calculate = false;
        OnFrame();
    }

    public bool GetCalculate() => _calculate;

    public float GetHeight() => _height;

    protected override void OnFrame()
    {
        var avatar = CharacterManager.Instance.GetController();
        if (avatar == null) return;
        if (avatar.IsLoading && avatar.assetController.OrNull()?.GetFinishLoad() != true) return;

        Node.Rotation = avatar.Node.Rotation;
        if (_calculate)
        {
            if (avatar.HeadTopPoint == null) return;
            if (avatar.animationController.OrNull()?.IsDefaultAnimation == true)
                _height = avatar.HeadTopPoint.Position.Y - avatar.Node.Position.Y;
        }

        Node.Position = avatar.Node.Position + Vector3.UnitY * _height;
    }
}
