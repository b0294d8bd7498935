/*
 * Starts a routine under a new controller, which the caller keeps to pause, resume or stop it.
 */
using System.Collections;

namespace Lumo.App.Tool;

public static class ExtendsCoroutine
{
    public static CoroutineController StartCustomeCoroutine(this Component owner, IEnumerator routine)
    {
        var controller = new CoroutineController(owner, routine);
        controller.Start();
        return controller;
    }
}
