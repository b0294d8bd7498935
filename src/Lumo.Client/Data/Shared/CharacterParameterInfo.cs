using Lumo.App.Data;

namespace Lumo.App.Login;

/// <summary>What a screen hands to "LoginPreviewPanel", where a figure is chosen.</summary>
public class CharacterParameterInfo
{
    public LoginType status;

    /// <summary>Name and gender for the profile of a new account.</summary>
    public UserInformation? userInfo;
}
