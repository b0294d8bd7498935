using System.Text.Json;
using Lumo.Server.People;

namespace Lumo.Server.Posts;

/// <summary>
/// What the recommended feed has given to each account: within a round no post comes twice. A new one begins each day,
/// after the last post and with the server, so nothing has to be written while people read.
/// </summary>
internal sealed class FeedRounds(Backend backend)
{
    readonly Dictionary<long, Round> _rounds = [];
    int _day;

    public Round Of(long account)
    {
        lock (_rounds)
        {
            if (_day != backend.Today) _rounds.Clear();
            _day = backend.Today;
            return _rounds.TryGetValue(account, out var round) ? round : _rounds[account] = new();
        }
    }

    public void End(long account)
    {
        lock (_rounds) _rounds.Remove(account);
    }

    internal sealed class Round
    {
        readonly HashSet<long> _given = [];

        /// <summary>Clients that see another one tell what they have shown since.</summary>
        public string Version { get; } = Secret.New(8);

        /// <summary>One page after the other, also when an account asks for several at once.</summary>
        /// <param name="read">Gets the ids of those that have come already, as a JSON list.</param>
        public List<Post> Next(Func<string, List<Post>> read)
        {
            lock (_given)
            {
                var page = read(JsonSerializer.Serialize(_given));
                _given.UnionWith(page.Select(post => post.Id));
                return page;
            }
        }
    }
}
