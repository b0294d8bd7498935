namespace Lumo;

// The callbacks belong to the mover: a running move calls whatever is set when its moment comes.
public partial class RectTransformMove
{
    public delegate void StartEvent();

    public delegate void EndEvent();

    public delegate void DuringEvent();

    StartEvent? _StartEvent;
    EndEvent? _EndEvent;
    DuringEvent? _DuringEvent;

    /// <summary>Replaces the given callbacks and keeps the others.</summary>
    public void Init(StartEvent? start, EndEvent? end, DuringEvent? during) =>
        (_StartEvent, _EndEvent, _DuringEvent) = (start, end, during);

    public void Init(StartEvent? start, EndEvent? end) => (_StartEvent, _EndEvent) = (start, end);

    public void Init(StartEvent? start, DuringEvent? during) => (_StartEvent, _DuringEvent) = (start, during);

    public void Init(EndEvent? end, DuringEvent? during) => (_EndEvent, _DuringEvent) = (end, during);

    public void Init(StartEvent? start) => _StartEvent = start;

    public void Init(DuringEvent? during) => _DuringEvent = during;

    public void Init(EndEvent? end) => _EndEvent = end;

    public void AddEvent(StartEvent? start, EndEvent? end, DuringEvent? during) =>
        (_StartEvent, _EndEvent, _DuringEvent) = (_StartEvent + start, _EndEvent + end, _DuringEvent + during);

    public void AddEvent(StartEvent? start, EndEvent? end) =>
        (_StartEvent, _EndEvent) = (_StartEvent + start, _EndEvent + end);

    public void AddEvent(StartEvent? start, DuringEvent? during) =>
        (_StartEvent, _DuringEvent) = (_StartEvent + start, _DuringEvent + during);

    public void AddEvent(EndEvent? end, DuringEvent? during) =>
        (_EndEvent, _DuringEvent) = (_EndEvent + end, _DuringEvent + during);

    public void AddEvent(StartEvent? start) => _StartEvent += start;

    public void AddEvent(DuringEvent? during) => _DuringEvent += during;

    public void AddEvent(EndEvent? end) => _EndEvent += end;

    public void RemoveEvent(StartEvent? start, EndEvent? end, DuringEvent? during) =>
        (_StartEvent, _EndEvent, _DuringEvent) = (_StartEvent - start, _EndEvent - end, _DuringEvent - during);

    public void RemoveEvent(StartEvent? start, EndEvent? end) =>
        (_StartEvent, _EndEvent) = (_StartEvent - start, _EndEvent - end);

    public void RemoveEvent(StartEvent? start, DuringEvent? during) =>
        (_StartEvent, _DuringEvent) = (_StartEvent - start, _DuringEvent - during);

    public void RemoveEvent(EndEvent? end, DuringEvent? during) =>
        (_EndEvent, _DuringEvent) = (_EndEvent - end, _DuringEvent - during);

    public void RemoveEvent(StartEvent? start) => _StartEvent -= start;

    public void RemoveEvent(DuringEvent? during) => _DuringEvent -= during;

    public void RemoveEvent(EndEvent? end) => _EndEvent -= end;

    public void RemoveAll() => Init(null, null, null);
}
