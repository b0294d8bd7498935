using Lumo.App.Data;

namespace Lumo;

public partial class HttpManager
{
    private static partial void TakeAccount(UserInformation user)
    {
        DataManager.Instance.ForgetAccount();
        TakeProfile(user);
    }

    private static partial void TakeProfile(UserInformation profile) => DataManager.Instance.TakeProfile(profile);
}
