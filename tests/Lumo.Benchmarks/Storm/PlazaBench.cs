/*
 * Starts a server and the whole client in one process, signs one user in and plays a script that
 * ends once the world panel shows. Invite then adds scripted clients as Strangers, which the
 * caller owns: it calls Walk once a frame and disposes of them. Finish waits for a client's task
 * by stepping frames instead of blocking. Dispose takes down the engine before the server, and the
 * folder that both use last.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.Desktop;
using Lumo.Server;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>The whole program, whose user stands on the square, beside a backend in this process.</summary>
sealed class PlazaBench : IDisposable
{
    readonly TempFolder _data = new();
    readonly Bench _engine;
    int _people;

    public PlazaBench(Output output, Action<ServerOptions>? configure = null, int pictureHeight = 1170)
    {
        // Residents are off before configure runs, so a caller can still turn them on. Otherwise
        // the only others on the square are those from Invite.
        var options = new ServerOptions { DataFolder = _data["server"], Residents = ResidentMode.Off };
        configure?.Invoke(options);
        Server = LumoServer.StartAsync(options).GetAwaiter().GetResult();
        // The sign-in fills the client's folder, so it has to come before the engine that gets
        // this folder as its data.
        UserId = SignedIn.Prepare(Server, _data["client"], "13800000000", "Mira");
        _engine = new Bench(output, options =>
        {
            (options.Content, options.Data, options.PictureHeight) = (ContentFolders.Built, _data["client"], pictureHeight);
            options.Arguments = ["--language=en"];
            ClientSetup.Apply(options);
        });
        BackendLink.To(Server);
        WorldVerbs.AddTo(Driver);
        Scenes.Load(DesktopRun.StartScene);
        Driver.Run("wait MainPanel\nwait gone charLoadingIcon\ntap worldButton\nwait WorldMainPanel\nwait 1");
    }

    public LumoServer Server { get; }

    public long UserId { get; }

    public ScriptDriver Driver { get; } = new() { Patience = 60 };

    /// <summary>Somebody else comes to the square, as one of the residents looks.</summary>
    public Stranger Invite()
    {
        var number = ++_people;
        // The remainder is taken before the sum, so outfits repeat after 30 people: number 1 wears
        // 1002, number 30 wears 1001 and number 31 wears 1002 again.
        var outfit = Path.Combine(ContentFolders.Source, $"avatar/outfits/resident_{1001 + number % 30}.json");
        var (id, token) = Server.Switches.SignIn($"{13900000000 + number}", $"Guest {number}", File.ReadAllText(outfit));
        var client = Finish(ScriptedClient.JoinAsync(Server.Endpoints.World, token));
        Finish(client.ResultAsync(LumoMsgType.EnterMapReq, new EnterMapReq { MapId = Stranger.Plaza }));
        return new(client, id, number);
    }

    /// <summary>Steps frames until the task has ended.</summary>
    public static T Finish<T>(Task<T> task)
    {
        if (!Loop.StepUntil(() => task.IsCompleted, 60)) throw new TimeoutException("Something hangs.");
        // The task has ended here, so this does not block. It hands out the result or throws the
        // task's own exception.
        return task.GetAwaiter().GetResult();
    }

    public void Dispose()
    {
        _engine.Dispose();
        Server.StopAsync().GetAwaiter().GetResult();
        _data.Dispose();
    }
}

/// <summary>Somebody who walks in circles on the square.</summary>
sealed class Stranger(ScriptedClient client, long id, int number) : IDisposable
{
    public const ulong Plaza = 1;

    /// <summary>Metres a second, and how many frames lie between two reports, as in the client.</summary>
    const float Speed = 2.2f, FrameLength = 1 / 60f;
    const int FramesPerReport = 6;

    static readonly Vector3 Middle = new(0, 0.03f, -6);

    int _frames;

    public long Id => id;

    public ScriptedClient Client => client;

    /// <summary>Once each frame.</summary>
    public void Walk()
    {
        // The remainder spreads the reports over six frames, so that they do not all fall into
        // one. Number 8 reports when the count before this call is 2, 8, 14 and so on.
        if (_frames++ % FramesPerReport != number % FramesPerReport) return;

        // There are five circles, from 1.5 to 4.7 metres. Number 7 gets 1.5 + 2 * 0.8 = 3.1.
        var radius = 1.5f + number % 5 * 0.8f;
        // Speed divided by the radius gives radians a second, so everybody walks equally fast on
        // any circle. At 3.1 metres that is about 0.71, or 0.22 metres between two reports. The
        // term with the number spreads the starting points.
        var angle = (number * 2.4f + _frames * FrameLength * Speed / radius) % MathF.Tau;
        // Sine goes to x and cosine to z, so the direction of walking is a quarter turn ahead of
        // the angle. Hence the 90 degrees added below. The count is already raised here, so the
        // first report has 1 to 6 and is the only one with Start.
        var (sin, cos) = MathF.SinCos(angle);
        client.Send(LumoMsgType.MoveReq, new MoveReq
        {
            MapId = Plaza,
            Location = { Middle.X + radius * sin, Middle.Y, Middle.Z + radius * cos },
            Angle = { 0, float.RadiansToDegrees(angle) + 90, 0 },
            MoveStatus = _frames <= FramesPerReport ? MoveStatus.Start : MoveStatus.Moving,
        });
    }

    public void Dispose()
    {
        if (client.IsOpen) client.Send(LumoMsgType.ExitWorldReq);
        client.Dispose();
    }
}
