using System.Reflection;

namespace Engine;

/// <summary>Adapts a handler without parameters to events that have parameters.</summary>
sealed class ParameterlessHandler(Action handler)
{
    static readonly MethodInfo[] adapters =
        [.. typeof(ParameterlessHandler).GetMethods().Where(static method => method.Name == nameof(Invoke))];

    /// <returns>The handler itself if the event has no parameters, or more than the adapters support.</returns>
    public static Delegate Adapt(Action handler, EventInfo eventInfo)
    {
        Type[] types = [.. eventInfo.EventHandlerType!.GetMethod("Invoke")!.GetParameters().Select(static p => p.ParameterType)];
        var adapter = Array.Find(adapters, method => method.GetParameters().Length == types.Length);
        return adapter?.MakeGenericMethod(types).CreateDelegate(eventInfo.EventHandlerType!, new ParameterlessHandler(handler)) ?? handler;
    }

    public void Invoke<A>(A a) => handler();
    public void Invoke<A, B>(A a, B b) => handler();
    public void Invoke<A, B, C>(A a, B b, C c) => handler();
}
