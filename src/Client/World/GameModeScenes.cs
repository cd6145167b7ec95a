using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>The bomb mode: whoever was knocked out waits longer each time.</summary>
public sealed class MyGameC4 : MyGame
{
    public GameTeamC4? GameC4 => MeManager.MainGame as GameTeamC4;

    protected override void InitImpl()
    {
        MeManager.MainGame!.OnAddEntity += Follow;
        foreach (var entity in MeManager.MainGame.EntityDict.Values) Follow(entity);
    }

    void Follow(GameEntity entity)
    {
        if ((entity as CharacterEntity)?.MyCharacter is { } character)
            character.OnRelive += relived => GameC4?.AddReliveTime(relived.myCharacterEntity!);
    }
}

/// <summary>Soap closes in on the last of all, step by step.</summary>
public sealed class MyGameVudur : MyGame
{
    /// <summary>How much the soap reaches over the circle's edge.</summary>
    const float Edge = 0.2f;

    public event Action? OnStepUpdate;

    public MyGameVudur() => myBossLevel = 10;

    /// <summary>The soap round the circle, and what takes its place when that has closed; without it the soap stays.</summary>
    public SceneObject? myPosionObj, myEndObj;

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
        ShowSoap(false);
    }

    protected override void EachFrame()
    {
        if (myEnd || Game is not { Started: true }) return;
        ShowSoap(true);
        CalcPosionRadius(out var radius, out var center);
        (Radius, Center) = (radius, center);
        // Until it moves for the first time nobody sees it.
        if (Game.Step == 0 && TimeManager.Instance.CalcTimeElapsed(Game.StepStartTime) <= Game.InfoVudur.PosionDelay[0]) ShowSoap(false);
        if (myPosionObj == null) return;
        myPosionObj.LocalScale = new(Radius + Edge);
        myPosionObj.Position = Center;
    }

    /// <summary>The server begins the next step: the circle shrinks towards a new centre.</summary>
    public void SetStep(int step, long time, Vector3 center)
    {
        if (Game == null) return;
        if (step >= Game.InfoVudur.PosionRadius.Count)
            throw new ArgumentOutOfRangeException(nameof(step), step, "The circle has no such step.");
        Game.SetStep(step, time, center);
        OnStepUpdate?.Invoke();
    }

    /// <summary>The circle at this moment.</summary>
    public void CalcPosionRadius(out float radius, out Vector3 center)
    {
        (radius, center, var closed) = Game!.Circle();
        if (closed < 1 || Game.Step + 1 != Game.InfoVudur.PosionRadius.Count) return;
        myEnd = true;
        if (myEndObj == null) return;
        ShowSoap(false);
        myEndObj.Active = true;
    }

    public override bool IsBoss(CharacterEntity character) => character.Level >= myBossLevel && character.Exp == GetMaxExp();

    int GetMaxExp()
    {
        var most = 0;
        foreach (var character in myCharacters) most = Math.Max(most, character.Exp);
        return most;
    }

    void ShowSoap(bool shown)
    {
        myPosionObj?.Active = shown;
    }
}

/// <summary>Night falls once the day is over, and stays.</summary>
public sealed class MyGameFreeFight : MyGame
{
    public event Action? OnDaytimeChanged;

    public GameFreeFight? Game { get; private set; }
    public bool IsNight { get; private set; }

    protected override void InitImpl()
    {
        Game = (GameFreeFight)MeManager.MainGame!;
        if (Game.Started) BeginDay();
        else this.Listen(Game, nameof(Game.OnGameStart), BeginDay);
    }

    void BeginDay()
    {
        var left = Game!.InfoFreeFight.DayTime - TimeManager.Instance.CalcTimeElapsed(Game.StartTime);
        IsNight = left < 0;
        if (!IsNight) Run(Day(left));
    }

    IEnumerator Day(float seconds)
    {
        yield return Wait.Seconds(seconds);
        IsNight = true;
        OnDaytimeChanged?.Invoke();
    }
}
