using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Makes the player's character turn to the nearest other character whenever the throw button is pressed.</summary>
public sealed class AutoTurnBehaviour : GuideBehaviourBase
{
    protected override void DoBehaviourImpl()
    {
        Disable();
        if (MyControlManager.Instance is { } control) this.Listen(control, nameof(control.OnBtnADown), Turn);
    }

    public void Disable() => this.StopListening(MyControlManager.Instance);

    void Turn(PointerEvent? pointer)
    {
        // With empty hands, the button makes the character dive. Turning first could send it into the hole in front of the target.
        if (MeManager.MainCharacterEntity is not { Weapon: > 0 }
            || GuideManager.FindNearestCharacter(ignoreKnockedOut: false, out _) is not { } other) return;
        var dir = Space.NormalizeOrZero((other.Obj.Position - MeManager.MainCharacter!.Obj.Position) with { Y = 0 });
        LogUtils.Info($"turn:{dir}");
        MeManager.Instance.TryTurn(dir);
        MeManager.Instance.StopTurn();
    }
}
