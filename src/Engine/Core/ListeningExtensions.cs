using System.Reflection;

namespace Engine;

/// <summary>Event subscriptions that end automatically with the component that made them.</summary>
public static class ListeningExtensions
{
    /// <summary>
    /// Subscribes to an event until the component is destroyed or, if called in <see cref="Component.WhenEnabled"/>, until it is
    /// disabled. There is no need to unsubscribe.
    /// <code>this.Listen(game, nameof(game.OnGameStart), ShowGameUI);</code>
    /// </summary>
    /// <param name="source">The object that raises the event or, for a static event, its class: <c>typeof(Screen)</c>.</param>
    /// <param name="handler">
    /// Takes all of the event's arguments, or none if there are at most three, and must not return a value. A lambda therefore needs
    /// braces: <c>(int now) => { last = now; }</c>.
    /// </param>
    public static void Listen(this Component component, object source, string eventName, Delegate handler)
    {
        if ((component.State & ComponentState.Destroyed) != 0) return;
        var type = source as Type ?? source.GetType();
        var eventInfo = type.GetEvent(eventName) ?? throw new ArgumentException($"{type.Name} has no event {eventName}.");
        if (handler is Action action) handler = ParameterlessHandler.Adapt(action, eventInfo);
        // A method group arrives as an Action, so convert it to the event's own delegate type.
        var typedHandler = Delegate.CreateDelegate(eventInfo.EventHandlerType!, handler.Target, handler.Method, throwOnBindFailure: false)
            ?? throw new ArgumentException($"{component.GetType().Name}.{handler.Method.Name} doesn't match "
                + $"the event {type.Name}.{eventName}, which needs a {eventInfo.EventHandlerType}.");
        eventInfo.AddEventHandler(source, typedHandler);
        (component.Subscriptions ??= []).Add(new(source, eventInfo, typedHandler, component.IsBeingEnabled));
    }

    /// <summary>Ends all subscriptions to one source, for components that switch between sources. Does nothing if it is null.</summary>
    public static void StopListening(this Component component, object? source)
    {
        if (source != null) End(component, subscription => ReferenceEquals(subscription.Source, source));
    }

    /// <summary>Ends all subscriptions of the component.</summary>
    public static void StopListening(this Component component) => End(component, static _ => true);

    internal static void End(Component component, Predicate<Subscription> predicate)
    {
        if (component.Subscriptions is not { } all) return;
        for (var i = all.Count - 1; i >= 0; i--)
        {
            if (!predicate(all[i])) continue;
            all[i].Event.RemoveEventHandler(all[i].Source, all[i].Handler);
            all.RemoveAt(i);
        }
    }
}

/// <param name="WhileEnabled">Whether the subscription ends when the component is disabled, not only when it is destroyed.</param>
readonly record struct Subscription(object Source, EventInfo Event, Delegate Handler, bool WhileEnabled);
