/*
 * Plays shoots with three clients against one backend and reports those that end badly. Run takes
 * either all combinations or a number of shoots drawn from a seed, and opens a Seat for each
 * person; Play then gives the orders, strikes the victim and waits until everybody is home. A Seat
 * runs a ShootingPlayer on a thread and in a load context of its own. Orders go to it through one
 * queue and what it tells comes back through another. Progress is read from the wording of those
 * lines, so both sides have to agree on it.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Lumo.Server.Rooms;
using Presence = Lumo.Server.People.OnlineStatus;

namespace Lumo.Benchmarks;

/// <summary>
/// Three clients in this process shoot together, as strangers or as friends, while something happens to one of them.
/// Each has to find home by itself, with nothing left over, and to have been told why there was no take.
/// </summary>
sealed class RoomsRun : ITimedRun
{
    const int People = 3;
    const string Precompiled = "DOTNET_ReadyToRun";

    /// <summary>
    /// One of the screens is enough for a step, so a take is met on whichever of the two comes up.
    /// </summary>
    static readonly string[] Take = [ScreenName.MatchPhotoPanel, ScreenName.ProducingPanel];

    static readonly string[][] MatchSteps =
    [
        [ScreenName.MatchChooseGloblePanel], [ScreenName.MatchChooseLocalPanel], Take, [ScreenName.MatchFinishPanel],
        [ScreenName.ProducePublishPanel], [ScreenName.MatchingPanel]
    ];

    static readonly string[][] FriendSteps = [[ScreenName.FreedomShootInviteChooseLocalPanel], Take,
        [ScreenName.ProducePublishPanel]];

    static readonly TimeSpan Patience = TimeSpan.FromMinutes(6);

    /// <summary>The one that was opened last.</summary>
    LiveRoom? _room;

    int _faults;

    /// <summary>
    /// None has to stay first and the values without gaps: Cases skips one value, and Chances casts
    /// a number from 0 to 3.
    /// </summary>
    enum Mishap { None, Leaves, Hangs, LosesConnection }

    public string Name => "rooms";

    public string About =>
        "three clients in this process shoot together while one leaves, hangs or loses the connection; takes strangers or friends for every step, or a number of shoots (200), a seed, and which of them is the first to play";

    public bool Run(string[] arguments)
    {
        // Precompiled code does not bear to be loaded several times.
        if (Environment.GetEnvironmentVariable(Precompiled) != "0")
        {
            // The same run in a new process, where the variable is set and this branch is not
            // entered again. The name goes first, as the program picks the run by it.
            string[] again = [typeof(RoomsRun).Assembly.Location, Name, .. arguments];
            using var run = Process.Start(new ProcessStartInfo("dotnet", again) { Environment = { [Precompiled] = "0" } })!;
            run.WaitForExit();
            return run.ExitCode == 0;
        }

        // Counts from 1. Shoots that are skipped are still drawn from the dice, so "200 417 5"
        // begins with the very shoot that comes fifth in "200 417".
        var first = arguments is [_, _, var number, ..] ? int.Parse(number) : 1;
        var seed = arguments is [_, var given, ..] ? int.Parse(given) : Random.Shared.Next(1000);
        var shoots = arguments is ["friends" or "strangers", ..] ? Cases(arguments[0] == "friends")
            : Chances(arguments is [var count, ..] ? int.Parse(count) : 200, new(seed));
        Console.WriteLine($"seed {seed}");
        using var programs = new RealPrograms(new FastClock());
        (string Data, long User)[] people = [.. Enumerable.Range(1, People).Select(number => programs.SignIn(number))];
        programs.Server.Backend.Db.Write(sql =>
        {
            // The comparison takes each pair once, so three people make three friendships.
            foreach (var one in people)
                foreach (var other in people.Where(other => other.User > one.User))
                    programs.Server.Backend.Friendships.Begin(sql, one.User, other.User);
        });
        // Has to be in place before the first shoot, as Begin changes the room that is remembered
        // here.
        programs.Server.Backend.Area<RoomService>().Opened += room => _room = room;
        // One after another, as the constructor waits until its client lives. The seeds differ, or
        // all three would make the same choices.
        Seat[] seats = [.. people.Select((person, index) => new Seat(programs, person.Data, person.User, seed + index))];
        foreach (var (index, shoot) in shoots.Index().Skip(first - 1))
        {
            var began = Stopwatch.GetTimestamp();
            var fault = Play(seats, shoot, programs);
            if (fault != "") _faults++;
            Console.WriteLine($"{index + 1,3} {shoot} {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s{(fault == "" ? "" : $"  FAULT: {fault}")}");
        }

        foreach (var seat in seats) seat.Quit();
        return Bench.Report("faults", _faults, "", limit: 0);
    }

    /// <summary>
    /// Victim 0 leads and 1 is a guest. Three mishaps, two victims and the steps make 36 shoots for
    /// strangers (6 steps) and 18 for friends (3 steps).
    /// </summary>
    static IEnumerable<Shoot> Cases(bool friends) =>
        from mishap in Enum.GetValues<Mishap>().Skip(1)
        from victim in (int[])[0, 1]
        from step in friends ? FriendSteps : MatchSteps
        select new Shoot(friends, step, mishap, victim, 0.3);

    static IEnumerable<Shoot> Chances(int count, Random dice)
    {
        for (var i = 0; i < count; i++)
        {
            var friends = dice.Next(2) == 0;
            // The delay lies between 0 and 3 seconds and is more often short than long: two draws
            // of 0.5 give 0.75. One Mishap in four is None, so about a quarter of the shoots go
            // undisturbed.
            yield return new(friends, dice.GetItems(friends ? FriendSteps : MatchSteps, 1)[0],
                (Mishap)dice.Next(4), dice.Next(People), 3 * dice.NextDouble() * dice.NextDouble());
        }
    }

    /// <returns>What is wrong, or an empty text.</returns>
    string Play(Seat[] seats, Shoot shoot, RealPrograms programs)
    {
        // Has to come before the orders, as each question to a seat searches all that it has told
        // since.
        foreach (var seat in seats) seat.Clear();
        Begin(seats, shoot.Friends, programs);
        var victim = seats[shoot.Victim];
        if (shoot.Mishap != Mishap.None) Strike(victim, shoot, programs);

        // One seat is set aside even when nothing happens to it; it is asked for in the last wait.
        var others = seats.Where(seat => seat != victim).ToList();
        Until(() => others.Exists(seat => seat.IsDone));
        // Somebody who never met the others is not waited for, as the shoot may have failed before
        // it reached them.
        if (!Until(() => others.TrueForAll(seat => seat.IsDone || !seat.HasBegun))) return Report("somebody still waits");
        // A client that has not been with the others tells that it is free only under the order
        // "idle".
        foreach (var late in others.Where(seat => !seat.IsDone)) late.Order("idle");
        // Start makes a new queue of orders, so the order below has to come after it.
        if (shoot.Mishap == Mishap.Leaves) victim.Start();
        if (shoot.Mishap == Mishap.Hangs) victim.Order("wake");
        // A client that was started anew has no plan, and without one it would never tell that it
        // is free.
        if (shoot.Mishap == Mishap.Leaves || !victim.HasBegun) victim.Order("idle");
        if (!Until(() => seats.All(seat => seat.IsDone))) return Report("somebody finds no way home");

        // On a busy machine the backend, whose time runs faster, may have missed somebody for a moment.
        Until(() => seats.All(seat => seat.IsOnline));
        // Only a victim that quit is excused; one that hung or lost the connection must have no
        // complaint either.
        return seats.Any(seat => (seat != victim || shoot.Mishap != Mishap.Leaves) && seat.Complaint != "") ? Report("") : "";

        string Report(string what) =>
            $"{what} {string.Join("; ", seats.Select((seat, index) => $"{index}: {seat.Complaint} [{seat.Way}]"))}";
    }

    void Begin(Seat[] seats, bool asFriends, RealPrograms programs)
    {
        if (asFriends)
        {
            // Guests first, so that they already look out for the invitation when the host sends
            // it.
            foreach (var guest in seats[1..]) guest.Order("guest");
            seats[0].Order("host");
            return;
        }

        // One at a time, so that they arrive in the order of the seats; seat 0 is taken for the
        // one who leads.
        foreach (var seat in seats)
        {
            seat.Order("match");
            Until(() => seat.WasAt(ScreenName.MatchingPanel));
        }

        // As somebody whose time is up does. The others need not wait a minute for a fourth one.
        programs.Server.Backend.World.Post(() => _room?.Change(new() { SetOpen = true }));
    }

    /// <summary>As soon as the victim has come to the step.</summary>
    static void Strike(Seat victim, Shoot shoot, RealPrograms programs)
    {
        // Also ends when the victim is done, as a shoot may never come to the step. The mishap
        // strikes even then.
        Until(() => shoot.Step.Any(victim.WasAt) || victim.IsDone);
        Thread.Sleep((int)(shoot.Seconds * 1000));
        if (shoot.Mishap == Mishap.Leaves) victim.Quit();
        // The client's thread goes on reading orders but steps no frames, so "wake" can bring it
        // back.
        if (shoot.Mishap == Mishap.Hangs) victim.Order("freeze");
        if (shoot.Mishap == Mishap.LosesConnection) programs.Server.Switches.Do("drop-rooms", $"{victim.User}");
    }

    /// <summary>
    /// Answers false once Patience is over. Where the answer is dropped, the play simply goes on
    /// from there.
    /// </summary>
    static bool Until(Func<bool> done) => SpinWait.SpinUntil(() =>
    {
        Thread.Sleep(20);
        return done();
    }, Patience);

    sealed record Shoot(bool Friends, string[] Step, Mishap Mishap, int Victim, double Seconds)
    {
        public override string ToString() => Mishap == Mishap.None ? $"{(Friends ? "friends" : "strangers")}"
            : $"{(Friends ? "friends" : "strangers")}, {(Victim == 0 ? "who leads" : $"guest {Victim}")} {Mishap} {Seconds:0.0} s after {Step[0]}";
    }

    /// <summary>The backend's countdowns keep up with the clients' frames.</summary>
    sealed class FastClock : TimeProvider
    {
        const int Speed = 8;

        readonly long _began = Stopwatch.GetTimestamp();
        readonly DateTimeOffset _day = DateTimeOffset.UtcNow;

        /// <summary>
        /// Ten real seconds pass as eighty. GetElapsedTime builds on this method, so the date below
        /// runs at the same speed.
        /// </summary>
        public override long GetTimestamp() => _began + Speed * (Stopwatch.GetTimestamp() - _began);

        /// <summary>So that somebody can be invited again in the next shoot.</summary>
        public override DateTimeOffset GetUtcNow() => _day + GetElapsedTime(_began);
    }

    /// <summary>Somebody's place at a client.</summary>
    sealed class Seat
    {
        /// <summary>The software driver cannot draw for two clients of a process at a time.</summary>
        static readonly object Drawing = new();

        readonly RealPrograms _programs;
        readonly string _data;
        /// <summary>
        /// Kept over a restart, so the next client finds the same assemblies with their static
        /// state.
        /// </summary>
        readonly OwnWorld _world;
        readonly int _seed;
        readonly ConcurrentQueue<string> _heard = [];
        ConcurrentQueue<string> _orders = [];
        Thread? _living;

        public Seat(RealPrograms programs, string data, long user, int seed)
        {
            (_programs, _data, User, _seed, _world) = (programs, data, user, seed, new($"{user}"));
            Start();
        }

        public long User { get; }

        /// <summary>
        /// Either line ends an order: the client is home, or it has given up.
        /// </summary>
        public bool IsDone => _heard.Any(line => line.StartsWith("free") || line.StartsWith("stuck"));

        /// <summary>It has met the others.</summary>
        public bool HasBegun => _heard.Any(line => line.StartsWith("at Match") || line.StartsWith("at Freedom"));

        public bool IsOnline => _programs.Server.Backend.Presence[User] == Presence.Online;

        public string Way => string.Join(", ", _heard);

        public string Complaint
        {
            get
            {
                // A snapshot, as the client's thread may add lines while these are looked through.
                var lines = _heard.ToArray();
                if (lines.FirstOrDefault(line => line.StartsWith("error") || line.StartsWith("stuck")) is { } error) return error;
                // "free " alone has five characters and means that nothing is left, while "free
                // room avatars" gives "left over: room avatars".
                if (lines.FirstOrDefault(line => line.StartsWith("free ") && line.Length > 5) is { } left) return $"left over: {left[5..]}";
                // Without a film to publish, a message, a question or its own leaving has to
                // account for it.
                if (HasBegun && !WasAt(ScreenName.ProducePublishPanel)
                    && !lines.Any(line => line.StartsWith("reads") || line == "leaves"))
                    return "was told nothing";
                return IsOnline ? "" : $"seems {_programs.Server.Backend.Presence[User]}";
            }
        }

        public bool WasAt(string panel) => _heard.Contains($"at {panel}");

        public void Clear() => _heard.Clear();

        public void Order(string order) => _orders.Enqueue(order);

        public void Start()
        {
            // The parameters can only be of types that both contexts share, such as string or
            // ConcurrentQueue. A type of this assembly would be a different one in there.
            var live = _world.Twin(typeof(ShootingPlayer)).GetMethod(nameof(ShootingPlayer.Live))!;
            // Orders that the last client has not read are dropped with the old queue.
            _orders = [];
            object[] arguments = [_data, $"{_programs.Server.Endpoints.Http}", _seed, Drawing, _orders, (Action<string>)_heard.Enqueue];
            // 16 << 20 bytes are 16 MB of stack. A background thread does not keep the process
            // alive.
            _living = new(() => live.Invoke(null, arguments), maxStackSize: 16 << 20) { IsBackground = true };
            _living.Start();
            // Counts on no "lives" being left from an earlier start; Play has cleared the lines by
            // then.
            Until(() => _heard.Contains("lives"));
        }

        /// <summary>
        /// Works on a frozen client too, as that still reads its orders.
        /// </summary>
        public void Quit()
        {
            Order("quit");
            _living!.Join();
        }
    }
}
