namespace InternalBus;

/// <summary>
/// Owns the hidden object that carries process-wide components. Callbacks need <see cref="CallbackUtil.Init"/> to have
/// run.
/// </summary>
public static class MonoDelegate
{
    public const string OBJ_NAME = "__HIDDEN_GAMEOBJECT__";

    static SceneObject? _hiddenNonDestroyObject;

    public static SceneObject GetHiddenNonDestroyObject()
    {
        if (_hiddenNonDestroyObject) return _hiddenNonDestroyObject;
        EngineObject.DestroyNow(SceneObject.Find(OBJ_NAME));
        _hiddenNonDestroyObject = new SceneObject(OBJ_NAME) { Hidden = true };
        _hiddenNonDestroyObject.Keep();
        return _hiddenNonDestroyObject;
    }

    /// <summary>Every component on it goes with it.</summary>
    public static void DestroyHiddeObject() => EngineObject.DestroyNow(_hiddenNonDestroyObject);

    public static void AddUpdateCallback(Action callback) =>
        CallbackUtil.Instance.CallInMainThread(callback, callOnce: false);

    public static void RemoveUpdateCallback(Action callback) => CallbackUtil.Instance.RemoveCallInMainThread(callback);

    public static void AddFixedUpdateCallback(Action callback) => CallbackUtil.Instance.AddFixedUpdate(callback);

    public static void RemoveFixedUdpateCallback(Action callback) => CallbackUtil.Instance.RemoveFixedUpdate(callback);

    /// <summary>The component in the slot; when that is gone, the one on the hidden object, added if need be.</summary>
    internal static T Hosted<T>(ref T? slot) where T : Component =>
        slot = slot.OrNull() ?? Orvin.Foundation.Common.Utility.GetOrAddComponent<T>(GetHiddenNonDestroyObject());
}
