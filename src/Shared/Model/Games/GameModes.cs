namespace Common;

public class GameTeamNormal : Game;

/// <summary>A mode with a day, followed by a night.</summary>
public class GameFreeFight : Game
{
    public GameInfoFreeFight InfoFreeFight => (GameInfoFreeFight)Info;
}

public class GameGuide : Game;

public class GameTrainingNovice : Game
{
    /// <summary>Passes the number of characters that the player has knocked out.</summary>
    public event Action<int>? OnShowExitTip;

    /// <summary>Reminds the player that they can leave the training through the gate.</summary>
    public void ShowExitTip(int killCount) => OnShowExitTip?.Invoke(killCount);
}
