namespace Lumo.NativeServices;

/// <summary>Stands in for the user's phone: shows the message that a backend on this machine has sent to it.</summary>
public class LocalMessage : Component
{
    public SceneObject messageCard;
    public Label messageCode;
    public Button fillButton;

    /// <summary>Says where else to look while there is no message.</summary>
    public SceneObject elsewhere;

    /// <summary>Shows the code that can still sign this number in, if the backend tells it.</summary>
    /// <returns>False when the backend says that there is no such code: it was used, or tried too often.</returns>
    public async Task<bool> Show(string phoneNumber)
    {
        var reply = await ApiRequest.Get("/local/code", ("phoneNumber", phoneNumber)).Local().AsText();
        if (!this) return true;

        messageCode.Text = reply is { Ok: true, data: { } code } ? code : "";
        messageCard.Active = messageCode.Text != "";
        elsewhere.Active = !reply.Ok;
        return messageCard.Active || elsewhere.Active;
    }
}
