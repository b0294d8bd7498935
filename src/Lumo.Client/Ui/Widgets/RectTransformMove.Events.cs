namespace Lumo;

// The callbacks belong to the mover: a running move calls whatever is set when its moment comes.
public partial class RectTransformMove
{
    public delegate void StartEvent();

    public delegate void EndEvent();

    public delegate void DuringEvent();

    StartEvent? _startEvent;
    EndEvent? _endEvent;
    DuringEvent? _duringEvent;

    /// <summary>Replaces the given callbacks and keeps the others.</summary>
    public void Init(StartEvent? start, EndEvent? end, DuringEvent? during) =>
        (_startEvent, _endEvent, _duringEvent) = (start, end, during);

    public void Init(StartEvent? start, EndEvent? end) => (_startEvent, _endEvent) = (start, end);

    public void Init(StartEvent? start, DuringEvent? during) => (_startEvent, _duringEvent) = (start, during);

    public void Init(EndEvent? end, DuringEvent? during) => (_endEvent, _duringEvent) = (end, during);

    public void Init(StartEvent? start) => _startEvent = start;

    public void Init(DuringEvent? during) => _duringEvent = during;

    public void Init(EndEvent? end) => _endEvent = end;

    public void AddEvent(StartEvent? start, EndEvent? end, DuringEvent? during) =>
        (_startEvent, _endEvent, _duringEvent) = (_startEvent + start, _endEvent + end, _duringEvent + during);

    public void AddEvent(StartEvent? start, EndEvent? end) =>
        (_startEvent, _endEvent) = (_startEvent + start, _endEvent + end);

    public void AddEvent(StartEvent? start, DuringEvent? during) =>
        (_startEvent, _duringEvent) = (_startEvent + start, _duringEvent + during);

    public void AddEvent(EndEvent? end, DuringEvent? during) =>
        (_endEvent, _duringEvent) = (_endEvent + end, _duringEvent + during);

    public void AddEvent(StartEvent? start) => _startEvent += start;

    public void AddEvent(DuringEvent? during) => _duringEvent += during;

    public void AddEvent(EndEvent? end) => _endEvent += end;

    public void RemoveEvent(StartEvent? start, EndEvent? end, DuringEvent? during) =>
        (_startEvent, _endEvent, _duringEvent) = (_startEvent - start, _endEvent - end, _duringEvent - during);

    public void RemoveEvent(StartEvent? start, EndEvent? end) =>
        (_startEvent, _endEvent) = (_startEvent - start, _endEvent - end);

    public void RemoveEvent(StartEvent? start, DuringEvent? during) =>
        (_startEvent, _duringEvent) = (_startEvent - start, _duringEvent - during);

    public void RemoveEvent(EndEvent? end, DuringEvent? during) =>
        (_endEvent, _duringEvent) = (_endEvent - end, _duringEvent - during);

    public void RemoveEvent(StartEvent? start) => _startEvent -= start;

    public void RemoveEvent(DuringEvent? during) => _duringEvent -= during;

    public void RemoveEvent(EndEvent? end) => _endEvent -= end;

    public void RemoveAll() => Init(null, null, null);
}
