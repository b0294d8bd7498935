/*
 * Views part of a linked list through two node references and copies nothing, so changes to the
 * list between them show up in the next walk. Count, Find and the enumerator step from First by
 * Next until they meet Terminal, which is not part of the range.
 */
using System.Collections;

namespace Orvin.Foundation.Core;

/// <summary>
/// A run of nodes that ends before its terminal node. The default range is invalid: it counts 0 and cannot be iterated.
/// </summary>
public readonly struct GameLinkedListRange<T> : IEnumerable<T>
{
    public GameLinkedListRange(LinkedListNode<T> first, LinkedListNode<T> terminal)
    {
        // Equal nodes are refused, so a valid range starts with at least one value. That terminal
        // follows first in the same list is up to the caller.
        FrameworkException.ThrowIf(first is null || terminal is null || first == terminal, "Range is invalid.");
        First = first;
        Terminal = terminal;
    }

    public LinkedListNode<T>? First { get; }

    public LinkedListNode<T>? Terminal { get; }

    public bool IsValid => First is not null;

    /// <summary>
    /// Walks the range at each call: with A, B and then the terminal it gives 2.
    /// </summary>
    public int Count
    {
        get
        {
            var count = 0;
            for (var node = First; node is not null && node != Terminal; node = node.Next) count++;
            return count;
        }
    }

    public bool Contains(T value) => Find(value) is not null;

    public Enumerator GetEnumerator() =>
        IsValid ? new Enumerator(this) : throw new FrameworkException("Range is invalid.");

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    internal LinkedListNode<T>? Find(T value)
    {
        for (var node = First; node is not null && node != Terminal; node = node.Next)
        {
            if (EqualityComparer<T>.Default.Equals(node.Value, value)) return node;
        }
        return null;
    }

    public struct Enumerator : IEnumerator<T>
    {
        readonly GameLinkedListRange<T> _range;
        LinkedListNode<T>? _next;

        internal Enumerator(GameLinkedListRange<T> range)
        {
            _range = range;
            Reset();
        }

        public T Current { get; private set; }

        readonly object? IEnumerator.Current => Current;

        public bool MoveNext()
        {
            if (_next is null || _next == _range.Terminal) return false;
            Current = _next.Value;
            // Moves on before the caller gets the value, so the node just returned may be removed
            // during the walk; the one after it must stay.
            _next = _next.Next;
            return true;
        }

        public void Reset()
        {
            _next = _range.First;
            Current = default!;
        }

        public readonly void Dispose()
        {
        }
    }
}
