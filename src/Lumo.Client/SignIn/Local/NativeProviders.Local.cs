using Lumo.App.Payment;

namespace Lumo.NativeServices;

public static partial class NativeProviders
{
    /// <summary>A desktop has no native plug-ins: local ones answer in their place, unless others were added.</summary>
    public static void AddLocalPlugIns()
    {
        Add<LocalPushPlugIn>(LumoFirebasePushServiceProvider.PlugInClass);
        Add<LocalSignInPlugIn>(LumoFirebaseSignInServiceProvider.PlugInClass);
        Add<LocalSharePlugIn>(LumoShareManager.PlugInClass);
        Add<LocalAliPayPlugIn>(LumoPaymentAliPay.PlugInClass);
        Add<LocalWechatPayPlugIn>(LumoPaymentWechat.PlugInClass);
        Add<LocalStorePlugIn>(LumoPaymentGoogle.PlugInClass);

        static void Add<T>(string className) where T : IPlugIn, new()
        {
            if (PlugIns.Find(className) == null) PlugIns.Add(className, () => new T());
        }
    }
}
