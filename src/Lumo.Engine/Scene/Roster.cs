namespace Lumo.Engine;

/// <summary>
/// The running components of one kind, by class order and then by creation. A component adds itself when it begins to
/// run; one that has stopped drops out when the roster is next walked, or with the run. Anything may be added, disabled
/// or destroyed during a walk. Rosters are static.
/// </summary>
sealed class Roster<T> where T : Component
{
    static readonly Comparer<T> _order =
        Comparer<T>.Create((a, b) => (a.Traits.Order, a.Id).CompareTo((b.Traits.Order, b.Id)));

    readonly List<T> _members = [];

    public Roster() => Loop.OnReset(_members.Clear);

    /// <summary>May still count members that have stopped since the last walk.</summary>
    public int Count => _members.Count;

    public void Add(T member)
    {
        var at = _members.BinarySearch(member, _order);
        if (at < 0) _members.Insert(~at, member);
    }

    public void Remove(T member)
    {
        var at = _members.BinarySearch(member, _order);
        if (at >= 0) _members.RemoveAt(at);
    }

    public Walk GetEnumerator() => new(_members);

    public struct Walk(List<T> members)
    {
        int _index = -1;

        public T Current { get; private set; } = null!;

        public bool MoveNext()
        {
            if (_index >= 0 && (_index >= members.Count || !ReferenceEquals(members[_index], Current)))
            {
                var at = members.BinarySearch(Current, _order);
                _index = at >= 0 ? at : ~at - 1;
            }

            _index++;
            while (_index < members.Count && !members[_index].Running) members.RemoveAt(_index);
            if (_index >= members.Count) return false;
            Current = members[_index];
            return true;
        }
    }
}
