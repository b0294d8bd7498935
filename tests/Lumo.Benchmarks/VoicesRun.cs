/*
 * Measures how long a tone takes from one program's microphone to the other's loudspeaker, and
 * whether it turns up where it should not. Run gives three programs a Device each, lets them play
 * their scripts, and ends programs and devices before it analyses anything. A Device records its
 * mouth and ear sinks, and the first two also play a repeating tone into the mouth. Recording
 * collects samples on a thread of its own and later finds where tones begin, in seconds since
 * 1970, so that two recordings can be compared.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Two real programs talk over a real network connection, and a third one is not in their room. Each has a microphone and a
/// loudspeaker of its own on the PulseAudio server; a short tone at a microphone is looked for at the loudspeakers.
/// </summary>
sealed class VoicesRun : ITimedRun
{
    /// <summary>
    /// Limit and Aim are milliseconds, Longest and SecondsBetween seconds. Longest has to stay
    /// below SecondsBetween, or a tone that was lost would be paired with the echo of the next one.
    /// </summary>
    const double Limit = 200, Aim = 80, Longest = 0.4, SecondsBetween = 0.5;

    /// <summary>
    /// Hertz, by speaker. The frequencies tell the speakers apart in a recording, and the length of
    /// the array decides how many devices speak.
    /// </summary>
    static readonly double[] Tones = [2600, 3400];

    public string Name => "voices";

    public string About =>
        "two real programs talk; needs a display and a PulseAudio server, where it makes devices; takes a folder for pictures";

    public bool Run(string[] arguments)
    {
        using var programs = new RealPrograms();
        (string Data, long User)[] people = [.. Enumerable.Range(1, 3).Select(number => programs.SignIn(number))];
        programs.Server.Backend.Db.Write(sql => programs.Server.Backend.Friendships.Begin(sql, people[0].User, people[1].User));
        var pictures = arguments.ElementAtOrDefault(0) ?? programs.Temp["pictures"];

        List<Device> devices = [];
        List<RealProgram> running = [];
        var failed = false;
        try
        {
            devices.AddRange(Enumerable.Range(1, 3).Select(number => new Device(number)));
            foreach (var (i, script) in new[] { "voice-host.txt", "voice-guest.txt", "voice-other.txt" }.Index())
            {
                var text = File.ReadAllText(Path.Combine(Repository.Root, "tests", "scripts", "together", script));
                running.Add(programs.StartWithWindow(
                    people[i].Data, text, devices[i].Variables, "--pictures", Path.Combine(pictures, $"{i + 1}"), "--window.height=700"));
            }

            // The other one plays until it is ended.
            foreach (var program in running.Take(2))
            {
                if (program.End()) continue;
                failed = true;
                Console.WriteLine($"a program has not played its script: {string.Join("\n  ", program.Said.TakeLast(20))}");
            }
        }
        finally
        {
            // Programs go first, as they use the devices. Disposing a device also joins its
            // recording threads, so the samples read below no longer change.
            foreach (var program in running) program.Dispose();
            foreach (var device in devices) device.Dispose();
        }

        for (var speaker = 0; speaker < Tones.Length; speaker++)
        {
            var spoken = devices[speaker].Mouth.Onsets(Tones[speaker]);
            var heard = devices[1 - speaker].Ear.Onsets(Tones[speaker]);
            // Find answers 0 where no echo came within 0.4 s, which makes the delay hugely
            // negative, since the times count from 1970. An echo at 100.08 s of a tone at 100.00 s
            // gives 80 ms.
            var delays = spoken.ConvertAll(at => (At: at, Delay: 1000 * (heard.Find(time => time > at && time < at + Longest) - at)));
            Console.WriteLine($"Program {speaker + 1} speaks, and is heard after so many milliseconds:");
            var line = delays.Select(each => (each.At, What: each.Delay > 0 ? $"{each.Delay:0} " : "- ")).Concat(MarksIn(pictures));
            Console.WriteLine(string.Concat(line.OrderBy(each => each.At).Select(each => each.What)));

            var astray = devices[2].Ear.Onsets(Tones[speaker]).Count + devices[speaker].Ear.Onsets(Tones[speaker]).Count;
            failed |= !Bench.Report("heard by somebody else", astray, "", limit: 0);
            delays.RemoveAll(each => each.Delay < 0);
            if (delays.Count == 0) throw new IOException("Nothing was heard.");
            var times = delays.ConvertAll(each => each.Delay);
            // Lost tones are left out of both figures. The median is only reported, while the 95th
            // percentile decides.
            Bench.Report("from microphone to loudspeaker, median", Bench.Percentile(times, 50), "ms", Aim);
            failed |= !Bench.Report("19 of 20 within", Bench.Percentile(times, 95), "ms", Limit);
        }

        return !failed;
    }

    /// <summary>The pictures of the two who talk tell what they did when.</summary>
    static IEnumerable<(double At, string What)> MarksIn(string pictures) =>
        from number in Enumerable.Range(1, 2)
        from file in Directory.GetFiles(Path.Combine(pictures, $"{number}"))
        let at = (File.GetLastWriteTimeUtc(file) - DateTime.UnixEpoch).TotalSeconds
        select (at, $"\n  {number}: {Path.GetFileNameWithoutExtension(file)}: ");

    /// <summary>A microphone that hears a tone again and again, and a loudspeaker.</summary>
    sealed class Device : IDisposable
    {
        readonly string _mouth, _ear, _microphone;
        readonly List<string> _modules = [];
        readonly Process? _speaks;

        public Device(int number)
        {
            (_mouth, _ear, _microphone) = ($"mouth{number}", $"ear{number}", $"microphone{number}");
            Load($"module-null-sink sink_name={_mouth} rate={Recording.Rate}");
            Load($"module-null-sink sink_name={_ear} rate={Recording.Rate}");
            Load($"module-remap-source source_name={_microphone} master={_mouth}.monitor");
            Ear = new(_ear);
            Mouth = new(_mouth);
            if (number > Tones.Length) return;
            _speaks = Recording.Start("pacat", "--playback", $"--device={_mouth}", "--latency-msec=20");
            // In its own stream the first speaker begins a tone at 0.25 s, 0.75 s and so on, the
            // second at 0 s, 0.5 s and so on.
            new Thread(() => Speak(Tones[number - 1], number * SecondsBetween / 2)) { IsBackground = true }.Start();
        }

        public Recording Ear { get; }

        public Recording Mouth { get; }

        /// <summary>
        /// The PulseAudio client library reads these two variables to choose its default devices.
        /// </summary>
        public Dictionary<string, string> Variables => new() { ["PULSE_SINK"] = _ear, ["PULSE_SOURCE"] = _microphone };

        public void Dispose()
        {
            Ear.Dispose();
            Mouth.Dispose();
            if (_speaks != null)
            {
                _speaks.Kill();
                _speaks.Dispose();
            }

            // In reverse, so that the remapped source goes before the sink whose monitor it uses.
            foreach (var module in Enumerable.Reverse(_modules)) Control("unload-module", module);
        }

        static string Control(params string[] words)
        {
            using var process = Process.Start(new ProcessStartInfo("pactl", words) { RedirectStandardOutput = true })!;
            // Reads to the end before waiting, since a process whose output pipe is full would not
            // exit. After load-module the answer is the module's index, which unload-module needs
            // later.
            var answer = process.StandardOutput.ReadToEnd().Trim();
            process.WaitForExit();
            return answer;
        }

        void Load(string module) => _modules.Add(Control(["load-module", .. module.Split(' ')]));

        void Speak(double tone, double first)
        {
            var piece = new float[Recording.Rate / 100];
            try
            {
                for (var at = 0L; ; at += piece.Length)
                {
                    for (var i = 0; i < piece.Length; i++)
                    {
                        var time = (double)(at + i) / Recording.Rate;
                        var since = (time + first) % SecondsBetween;
                        // Rises over 5 ms, holds, falls until 40 ms and is silent for the rest of
                        // the half second: 0.0025 s gives 0.5, 0.02 s gives 1, 0.1 s gives 0. Hard
                        // edges would click and spread into other frequencies.
                        var loudness = Math.Clamp(Math.Min(since, 0.04 - since) / 0.005, 0, 1);
                        piece[i] = 0.6f * (float)(loudness * Math.Sin(Math.Tau * tone * time));
                    }

                    // Blocks while the pipe is full, which paces the endless loop. Once Dispose
                    // has killed the process, writing throws and so ends the thread.
                    _speaks!.StandardInput.BaseStream.Write(MemoryMarshal.AsBytes(piece.AsSpan()));
                    _speaks.StandardInput.BaseStream.Flush();
                }
            }
            catch (Exception e) when (e is IOException or InvalidOperationException)
            {
                // It has been ended.
            }
        }
    }

    /// <summary>All that a device plays, and when.</summary>
    sealed class Recording : IDisposable
    {
        public const int Rate = 48000;

        const double Quiet = 0.1, Loud = 0.04;

        /// <summary>Samples. A click is shorter.</summary>
        const int Shortest = Rate / 100;

        readonly Process _process;
        readonly Thread _thread;
        readonly List<float> _samples = [];

        /// <summary>When the first sample would have come, as each piece tells it. A piece can only come too late.</summary>
        readonly List<(int Count, double Began)> _pieces = [];

        public Recording(string sink)
        {
            _process = Start("parec", $"--device={sink}.monitor", "--latency-msec=5");
            _thread = new Thread(Listen) { IsBackground = true };
            _thread.Start();
        }

        public static Process Start(string program, params string[] options) => Process.Start(
            new ProcessStartInfo(program, ["--raw", "--format=float32le", "--channels=1", $"--rate={Rate}", .. options])
            {
                RedirectStandardInput = true, RedirectStandardOutput = true
            })!;

        /// <summary>Seconds since 1970 at which a tone began.</summary>
        public List<double> Onsets(double tone)
        {
            List<double> onsets = [];
            var (sine, cosine, lastLoud, loud, piece) = (new double[2], new double[2], double.MinValue, 0, 0);
            for (var i = 0; i < _samples.Count; i++)
            {
                // Multiplying by the sine and cosine of the tone and smoothing leaves half its
                // amplitude, whatever its phase, hence the factor 2 below. A steady tone of 0.6
                // comes out as about 0.6, the other speaker's as nearly nothing.
                var (s, c) = Math.SinCos(Math.Tau * tone * i / Rate);
                Follow(sine, _samples[i] * s);
                Follow(cosine, _samples[i] * c);
                loud = 2 * Math.Sqrt(sine[1] * sine[1] + cosine[1] * cosine[1]) < Loud ? 0 : loud + 1;
                if (loud < Shortest) continue;
                // A new tone needs more than 0.1 s since the last loud sample, so a short dropout
                // does not split one tone in two.
                if (i - lastLoud > Quiet * Rate)
                {
                    while (piece < _pieces.Count - 1 && _pieces[piece].Count < i) piece++;
                    // A piece that comes late puts the beginning too late, so the earliest
                    // estimate is the best: 10.03 and 10.01 give 10.01. Taking only about 500
                    // pieces on either side lets the estimate follow a sound clock that drifts
                    // against the system clock.
                    var around = _pieces[Math.Max(0, piece - 500)..Math.Min(_pieces.Count, piece + 500)];
                    onsets.Add(around.Min(each => each.Began) + (double)(i - Shortest) / Rate);
                }

                lastLoud = i;
            }

            return onsets;

            static void Follow(double[] filter, double value)
            {
                // Two low-pass stages in a row, each moving an 80th of the way towards its input;
                // the output of the first feeds the second. The ref writes the state back into the
                // array.
                foreach (ref var each in filter.AsSpan()) value = each += (value - each) / 80;
            }
        }

        public void Dispose()
        {
            // Killing the process ends its output, which ends Listen; only then can the thread be
            // joined and the process disposed.
            _process.Kill();
            _thread.Join();
            _process.Dispose();
        }

        void Listen()
        {
            var bytes = new byte[Rate];
            var held = 0;
            while (_process.StandardOutput.BaseStream.Read(bytes, held, bytes.Length - held) is var count and > 0)
            {
                var now = (DateTime.UtcNow - DateTime.UnixEpoch).TotalSeconds;
                held += count;
                // A read may end within a sample: of 10 bytes 8 are converted, and 2 move to the
                // front, where the next read goes on behind them.
                var whole = held / sizeof(float) * sizeof(float);
                _samples.AddRange(MemoryMarshal.Cast<byte, float>(bytes.AsSpan(0, whole)));
                bytes.AsSpan(whole, held - whole).CopyTo(bytes);
                held -= whole;
                _pieces.Add((_samples.Count, now - (double)_samples.Count / Rate));
            }
        }
    }
}
