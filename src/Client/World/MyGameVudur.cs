using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>The mode in which the last surviving player wins. Fog closes in on the players step by step.</summary>
public sealed class MyGameVudur : MyGame
{
    /// <summary>The fog starts this far outside the circle, because its clouds reach over the edge.</summary>
    const float FogOverlap = 0.2f;

    public event Action? OnStepUpdate;

    public MyGameVudur() => myBossLevel = 10;

    /// <summary>The fog around the circle.</summary>
    public SceneObject? myPosionObj;

    /// <summary>Replaces the fog once the circle has closed. This can be the same object, which then stays where it is.</summary>
    public SceneObject? myEndObj;

    public GameVudur? Game { get; private set; }
    public float Radius { get; private set; }
    public Vector3 Center { get; private set; }
    public bool myEnd { get; private set; }

    protected override void InitImpl()
    {
        Game = (GameVudur)MeManager.MainGame!;
        if (Game.Started)
        {
            EachFrame();
            return;
        }
        (Center, Radius) = (Game.InfoVudur.PosionCenter, Game.InfoVudur.PosionInitialRaidus);
        SetFogVisible(false);
    }

    protected override void EachFrame()
    {
        if (myEnd || Game is not { Started: true }) return;
        SetFogVisible(true);
        CalcPosionRadius(out var radius, out var centre);
        (Radius, Center) = (radius, centre);
        // The fog is hidden until it moves for the first time.
        if (Game.Step == 0 && TimeManager.Instance.CalcTimeElapsed(Game.StepStartTime) <= Game.InfoVudur.PosionDelay[0])
            SetFogVisible(false);
        if (myPosionObj == null) return;
        myPosionObj.LocalScale = new(Radius + FogOverlap);
        myPosionObj.Position = Center;
    }

    /// <summary>Starts the next step, in which the circle shrinks towards a new centre. Called when the server announces it.</summary>
    public void SetStep(int step, long time, Vector3 center)
    {
        if (Game == null) return;
        if (step >= Game.InfoVudur.PosionRadius.Count)
            throw new ArgumentOutOfRangeException(nameof(step), step, "The circle doesn't have this step.");
        Game.SetStep(step, time, center);
        OnStepUpdate?.Invoke();
    }

    /// <summary>Returns the current circle. Once it has closed completely, the fog is replaced by its end object.</summary>
    public void CalcPosionRadius(out float radius, out Vector3 center)
    {
        (radius, center, var closed) = Game!.GetSafeZone();
        if (closed < 1 || Game.Step + 1 != Game.InfoVudur.PosionRadius.Count) return;
        myEnd = true;
        SetFogVisible(false);
        myEndObj?.Active = true;
    }

    public override bool IsBoss(CharacterEntity character) => character.Level >= myBossLevel && character.Exp == GetMaxExp();

    int GetMaxExp()
    {
        var max = 0;
        foreach (var character in myCharacters) max = Math.Max(max, character.Exp);
        return max;
    }

    void SetFogVisible(bool isVisible)
    {
        myPosionObj?.Active = isVisible;
    }
}
