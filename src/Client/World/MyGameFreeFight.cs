using System.Collections;
using Common;
using Engine;

namespace Client;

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
