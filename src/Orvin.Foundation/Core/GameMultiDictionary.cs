/*
 * Maps each key to a range in one shared list, where a key's values lie side by side and end with
 * a terminal node of its own that holds a default value. Add puts later values before that
 * terminal, and the removals keep First on the oldest remaining value. The dictionary and the list
 * must change together, since the ranges point at live nodes.
 */
using System.Collections;

namespace Orvin.Foundation.Core;

/// <summary>
/// Several values for a key, oldest first. All runs share one list that reuses its nodes; a key goes with its last
/// value.
/// </summary>
public class GameMultiDictionary<TKey, TValue> : IEnumerable<KeyValuePair<TKey, GameLinkedListRange<TValue>>>
    where TKey : notnull
{
    readonly GameLinkedList<TValue> _linkedList = [];
    readonly Dictionary<TKey, GameLinkedListRange<TValue>> _dictionary = [];

    /// <summary>The number of keys.</summary>
    public int Count => _dictionary.Count;

    /// <summary>An invalid range for a missing key.</summary>
    public GameLinkedListRange<TValue> this[TKey key] => _dictionary.GetValueOrDefault(key);

    public void Clear()
    {
        _dictionary.Clear();
        _linkedList.Clear();
    }

    public bool Contains(TKey key) => _dictionary.ContainsKey(key);

    public bool Contains(TKey key, TValue value) => this[key].Contains(value);

    public bool TryGetValue(TKey key, out GameLinkedListRange<TValue> range) => _dictionary.TryGetValue(key, out range);

    public void Add(TKey key, TValue value)
    {
        // The range needs no update here: after adding 1 and 2 the list reads 1, 2, terminal, and
        // First is still 1.
        if (TryGetValue(key, out var range)) _linkedList.AddBefore(range.Terminal!, value);
        else _dictionary[key] = new(_linkedList.AddLast(value), _linkedList.AddLast(default(TValue)!));
    }

    /// <summary>Removes the oldest equal value.</summary>
    public bool Remove(TKey key, TValue value)
    {
        var range = this[key];
        if (range.Find(value) is not { } node) return false;
        if (node == range.First)
        {
            // The last value takes the key and its terminal along, as a range cannot be empty.
            if (node.Next == range.Terminal) return RemoveAll(key);
            // Stored before the removal, which clears node.Next.
            _dictionary[key] = new(node.Next!, range.Terminal!);
        }
        _linkedList.Remove(node);
        return true;
    }

    public bool RemoveAll(TKey key)
    {
        // The first node stays as the anchor while the others go: 1, 2, 3, terminal leave in the
        // order 2, 3, 1, terminal.
        if (!_dictionary.Remove(key, out var range)) return false;
        while (range.First!.Next != range.Terminal) _linkedList.Remove(range.First.Next!);
        _linkedList.Remove(range.First);
        _linkedList.Remove(range.Terminal!);
        return true;
    }

    public Dictionary<TKey, GameLinkedListRange<TValue>>.Enumerator GetEnumerator() => _dictionary.GetEnumerator();

    IEnumerator<KeyValuePair<TKey, GameLinkedListRange<TValue>>>
        IEnumerable<KeyValuePair<TKey, GameLinkedListRange<TValue>>>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
