using Common;
using Engine;

namespace Client;

/// <summary>The bomb.</summary>
public sealed class AccessoryC4 : Accessory
{
    /// <summary>The effect that counts down the seconds until the explosion.</summary>
    public SceneObject? myCountdownTrigger;

    SceneObject? tickingEffect;

    /// <summary>The bomb that is ticking, or null if none has been placed.</summary>
    public static AccessoryC4? TickingBomb =>
        GameObjectManager.Instance?.myObjectList.OfType<AccessoryC4>().FirstOrDefault(static bomb => bomb.Entity.State == C4State.Start);

    public AccessoryC4Entity Entity => (AccessoryC4Entity)myEntity!;

    /// <summary>The time at which the bomb was placed, for players who reconnect while it is ticking.</summary>
    public long? PlacedTime => Entity.ActionHandler?.Actions.OfType<CountDownActionEntity>().FirstOrDefault()?.StartTime;

    /// <param name="time">The time at which the bomb was placed, in milliseconds of the game clock.</param>
    public void Place(long time)
    {
        Entity.State = C4State.Start;
        TriggerManager.EndTrigger(tickingEffect);
        tickingEffect = TriggerManager.Play(myCountdownTrigger, Obj);
        var secondsLeft = ((AccessoryC4Info)Entity.Info).ExplosionTime - TimeManager.Instance.CalcTimeElapsed(time);
        tickingEffect?.Get<CountdownTrigger>()?.myDuration = (int)secondsLeft;
    }

    public void Explode() => EndCountdown(C4State.Explode);
    public void Dispose() => EndCountdown(C4State.Dispose);

    void EndCountdown(C4State state)
    {
        Entity.State = state;
        TriggerManager.EndTrigger(tickingEffect);
        tickingEffect = null;
    }
}
