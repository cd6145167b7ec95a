using Common;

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
