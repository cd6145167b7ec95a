using Common;

namespace Client;

/// <summary>Speed of the local player's character. It is sent to the server when the control is hidden.</summary>
public sealed class SpeedControl : DebugValue
{
    public int myMinSpeed, myMaxSpeed;

    protected override (float, float) Range => (myMinSpeed, myMaxSpeed);

    protected override void WhenStarted() => Init(Speed);

    protected override void WhenDisabled()
    {
        if (MeManager.MainCharacterEntity != null) OperAddSpeed.DoOperation((int)Current);
    }

    static int Speed => Formula.GetProp(MeManager.MainCharacterEntity?.PropDict, PropType.Speed);
}
