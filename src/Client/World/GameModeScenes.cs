using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>The bomb mode. Each knockout makes the character's next one last longer.</summary>
public sealed class MyGameC4 : MyGame
{
    public GameTeamC4? GameC4 => MeManager.MainGame as GameTeamC4;

    protected override void InitImpl()
    {
        MeManager.MainGame!.OnAddEntity += TrackRespawns;
        foreach (var entity in MeManager.MainGame.EntityDict.Values) TrackRespawns(entity);
    }

    void TrackRespawns(GameEntity entity)
    {
        if ((entity as CharacterEntity)?.MyCharacter is { } character)
            character.OnRelive += relived => GameC4?.AddReliveTime(relived.myCharacterEntity!);
    }
}

/// <summary>The mode in which night falls at the end of the day and lasts until the end of the match.</summary>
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
        var secondsLeft = Game!.InfoFreeFight.DayTime - TimeManager.Instance.CalcTimeElapsed(Game.StartTime);
        IsNight = secondsLeft < 0;
        if (!IsNight) Run(WaitForNight(secondsLeft));
    }

    IEnumerator WaitForNight(float seconds)
    {
        yield return Wait.Seconds(seconds);
        IsNight = true;
        OnDaytimeChanged?.Invoke();
    }
}
