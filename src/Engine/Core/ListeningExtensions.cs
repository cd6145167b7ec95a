using System.Reflection;

namespace Engine;

/// <summary>Listening to events for as long as the listener lives.</summary>
public static class ListeningExtensions
{
    /// <summary>
    /// Hears an event until the component is destroyed; when called in <see cref="Component.WhenEnabled"/>, until it is disabled.
    /// Nothing needs to unsubscribe.
    /// <code>this.Listen(game, nameof(game.OnGameStart), ShowGameUI);</code>
    /// </summary>
    /// <param name="source">Who raises the event; for a static event its class: <c>typeof(Screen)</c>.</param>
    /// <param name="handler">
    /// Takes what the event tells, or nothing at all. It must give nothing back: <c>(int now) => { last = now; }</c>.
    /// </param>
    public static void Listen(this Component component, object source, string eventName, Delegate handler)
    {
        if ((component.State & ComponentState.Destroyed) != 0) return;
        var type = source as Type ?? source.GetType();
        var what = type.GetEvent(eventName) ?? throw new ArgumentException($"{type.Name} has no event {eventName}.");
        if (handler is Action plain) handler = ParameterlessHandler.Adapt(plain, what);
        // A method given by its name comes as an Action; the event may want a delegate of its own.
        var heard = Delegate.CreateDelegate(what.EventHandlerType!, handler.Target, handler.Method, throwOnBindFailure: false)
            ?? throw new ArgumentException($"{component.GetType().Name}.{handler.Method.Name} doesn't take "
                + $"what {type.Name}.{eventName} tells: {what.EventHandlerType}.");
        what.AddEventHandler(source, heard);
        (component.Subscriptions ??= []).Add(new(source, what, heard, component.IsBeingEnabled));
    }

    /// <summary>Hears nothing more of one source, for who follows now this one, now that one. None is fine.</summary>
    public static void StopListening(this Component component, object? source)
    {
        if (source != null) End(component, subscription => ReferenceEquals(subscription.Source, source));
    }

    /// <summary>Hears nothing more of anybody.</summary>
    public static void StopListening(this Component component) => End(component, static _ => true);

    internal static void End(Component component, Predicate<Subscription> which)
    {
        if (component.Subscriptions is not { } all) return;
        for (var i = all.Count - 1; i >= 0; i--)
        {
            if (!which(all[i])) continue;
            all[i].Event.RemoveEventHandler(all[i].Source, all[i].Handler);
            all.RemoveAt(i);
        }
    }
}

/// <param name="WhileEnabled">Whether it ends when the component is disabled, not only when it is destroyed.</param>
readonly record struct Subscription(object Source, EventInfo Event, Delegate Handler, bool WhileEnabled);

/// <summary>Lets somebody who only wants to know that something has happened hear events that tell more.</summary>
sealed class ParameterlessHandler(Action handler)
{
    static readonly MethodInfo[] adapters = [.. typeof(ParameterlessHandler).GetMethods().Where(static method => method.Name == nameof(Invoke))];

    /// <returns>The handler itself where the event tells nothing.</returns>
    public static Delegate Adapt(Action handler, EventInfo what)
    {
        Type[] told = [.. what.EventHandlerType!.GetMethod("Invoke")!.GetParameters().Select(static part => part.ParameterType)];
        var hearing = Array.Find(adapters, method => method.GetParameters().Length == told.Length);
        return hearing?.MakeGenericMethod(told).CreateDelegate(what.EventHandlerType!, new ParameterlessHandler(handler)) ?? handler;
    }

    public void Invoke<A>(A a) => handler();
    public void Invoke<A, B>(A a, B b) => handler();
    public void Invoke<A, B, C>(A a, B b, C c) => handler();
}
