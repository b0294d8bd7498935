/*
 * Wraps a LinkedList<T> and queues the nodes it removes, so that a later add can refill one
 * instead of allocating. Adds by value get a node from AcquireNode and hand it to the overload
 * that takes a node; the removals and Clear end in Remove(node), which empties the node and queues
 * it. Searching, copying and iterating go straight to the inner list.
 */
using System.Collections;

namespace Orvin.Foundation.Core;

/// <summary>A linked list that reuses its removed nodes, oldest first: a removed node must not be kept.</summary>
public class GameLinkedList<T> : ICollection<T>, ICollection
{
    readonly LinkedList<T> _linkedList = [];
    readonly Queue<LinkedListNode<T>> _cachedNodes = [];

    public int Count => _linkedList.Count;

    public int CachedNodeCount => _cachedNodes.Count;

    public LinkedListNode<T>? First => _linkedList.First;

    public LinkedListNode<T>? Last => _linkedList.Last;

    public bool IsReadOnly => false;

    public bool IsSynchronized => false;

    public object SyncRoot => ((ICollection)_linkedList).SyncRoot;

    public void Add(T value) => AddLast(value);

    public LinkedListNode<T> AddFirst(T value)
    {
        var node = AcquireNode(value);
        AddFirst(node);
        return node;
    }

    public LinkedListNode<T> AddLast(T value)
    {
        var node = AcquireNode(value);
        AddLast(node);
        return node;
    }

    public LinkedListNode<T> AddAfter(LinkedListNode<T> node, T value)
    {
        var newNode = AcquireNode(value);
        AddAfter(node, newNode);
        return newNode;
    }

    public LinkedListNode<T> AddBefore(LinkedListNode<T> node, T value)
    {
        var newNode = AcquireNode(value);
        AddBefore(node, newNode);
        return newNode;
    }

    /// <summary>
    /// The node must belong to no list, or LinkedList throws. One made elsewhere joins the cache
    /// when it is removed here.
    /// </summary>
    public void AddFirst(LinkedListNode<T> node) => _linkedList.AddFirst(node);

    public void AddLast(LinkedListNode<T> node) => _linkedList.AddLast(node);

    public void AddAfter(LinkedListNode<T> node, LinkedListNode<T> newNode) => _linkedList.AddAfter(node, newNode);

    public void AddBefore(LinkedListNode<T> node, LinkedListNode<T> newNode) => _linkedList.AddBefore(node, newNode);

    public bool Remove(T value)
    {
        if (Find(value) is not { } node) return false;
        Remove(node);
        return true;
    }

    public void Remove(LinkedListNode<T> node)
    {
        // Comes first because it throws for a node that is not in this list: such a node must not
        // be queued, or two adds could share it.
        _linkedList.Remove(node);
        // A waiting node would otherwise keep the removed value reachable.
        node.Value = default!;
        _cachedNodes.Enqueue(node);
    }

    public void RemoveFirst() => Remove(First ?? throw new FrameworkException("First is invalid."));

    public void RemoveLast() => Remove(Last ?? throw new FrameworkException("Last is invalid."));

    /// <summary>
    /// Goes node by node to save the nodes: clearing 3 values raises CachedNodeCount by 3.
    /// </summary>
    public void Clear()
    {
        while (First is { } node) Remove(node);
    }

    public void ClearCachedNodes() => _cachedNodes.Clear();

    public bool Contains(T value) => _linkedList.Contains(value);

    public LinkedListNode<T>? Find(T value) => _linkedList.Find(value);

    public LinkedListNode<T>? FindLast(T value) => _linkedList.FindLast(value);

    public void CopyTo(T[] array, int index) => _linkedList.CopyTo(array, index);

    public void CopyTo(Array array, int index) => ((ICollection)_linkedList).CopyTo(array, index);

    /// <summary>
    /// A struct, so foreach on this type allocates no enumerator; the interface versions below box
    /// it.
    /// </summary>
    public LinkedList<T>.Enumerator GetEnumerator() => _linkedList.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    LinkedListNode<T> AcquireNode(T value)
    {
        if (!_cachedNodes.TryDequeue(out var node)) return new LinkedListNode<T>(value);
        node.Value = value;
        return node;
    }
}
