namespace Lumo.App.Panel;

/// <summary>What the code screen is opened with.</summary>
public class LoginWay(string phoneNumber, long time)
{
    /// <summary>How long a code that was just sent can be used.</summary>
    public const long NewCodeSeconds = 120;

    public string phoneNumber = phoneNumber;

    /// <summary>The seconds for which the code can still be used.</summary>
    public long time = time;

    /// <summary>Has a new code sent, which ends the one before.</summary>
    public static Task<Data.ResultWithCodeAndData<bool>> SendCode(string phoneNumber) =>
        HttpManager.Instance.VerificationCode(new WwwForm { { "phoneNumber", phoneNumber } });
}
