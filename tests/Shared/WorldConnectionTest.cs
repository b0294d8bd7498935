using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Com.Orvin.Protobuf.Common;
using Lumo.App.Net;
using Lumo.App.Tool;

namespace Lumo.Client.Tests;

/// <summary>
/// A client that knows the backend's addresses and has a user's token. Frame time stands still while it waits for the
/// network, so what is measured in seconds is exact on any machine.
/// </summary>
public abstract class WorldConnectionTest : DialogTest
{
    protected const string Phone = "13800000001";

    readonly ConcurrentQueue<LumoMsg> _heard = [];

    protected WorldConnectionTest()
    {
        StartServer().Switches.Heard += (_, sent) => _heard.Enqueue(sent);
        Settle(ServerAddress.Init(ServerType.CN, App.App.AppMode.Development));
        (UserId, Token) = Server.Switches.SignIn(Phone, "Mia");
        Prefs.Set(LocalDataStore.UserTokenKey, Token);
        Prefs.Set(LocalDataStore.UserIdKey, $"{UserId}");
    }

    protected static LumoNetworkManager Network => LumoNetworkManager.Instance;

    protected static string? Toast => Shown<Messagebox>().OrNull()?.messageText.Text;

    protected long UserId { get; }

    protected string Token { get; }

    /// <summary>Runs frames of no length until the condition holds.</summary>
    protected static void Settle(Func<bool> done, [CallerArgumentExpression(nameof(done))] string condition = "") =>
        Run(0, done, condition);

    protected static void Settle(Task task)
    {
        Settle(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }

    protected static T Settle<T>(Task<T> task)
    {
        Settle((Task)task);
        return task.Result;
    }

    /// <summary>Runs frames of this length, as fast as other threads allow, until the condition holds.</summary>
    protected static void Run(
        float frame, Func<bool> done, [CallerArgumentExpression(nameof(done))] string condition = "")
    {
        Assert.True(SpinWait.SpinUntil(Step, TimeSpan.FromSeconds(60)), $"Never true: {condition}");

        bool Step()
        {
            if (done()) return true;
            Loop.Step(frame);
            return false;
        }
    }

    protected static void Join()
    {
        Network.ConnectAndLogin();
        Settle(() => Network.isLogin);
    }

    /// <summary>Seconds until the next connect begins. Returns when that has succeeded or failed.</summary>
    protected static double NextAttempt()
    {
        var (before, since) = (Network.SocketPlayer!.Socket, Clock.Now);
        while (Network.SocketPlayer.Socket == before && Clock.Now < since + 120) Frames();
        Assert.NotSame(before, Network.SocketPlayer.Socket);
        Settle(Network.ConnectSocket());
        return Clock.Now - since;
    }

    /// <summary>Lets an attempt that has connected sign in.</summary>
    protected static void FinishAttempt()
    {
        Advance(0.15);
        Settle(() => Network.isLogin);
    }

    /// <summary>Returns when the server has handled all that was sent, and the client all that came back.</summary>
    protected static void RoundTrip() => Assert.True(Settle(Network.ExitWorld()));

    protected LumoMsg[] Heard(LumoMsgType type) => [.. _heard.Where(message => message.MsgType == type)];
}
