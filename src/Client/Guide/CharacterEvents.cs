using Engine;

namespace Client;

public sealed class CharacterDieEvent : GuideEventBase
{
    public string mySourcePath = "";

    protected override void StartImpl()
    {
        if (GuideManager.Find<MyCharacter>(mySourcePath) is { } character) this.Listen(character, nameof(character.OnDie), Fire);
    }
}

/// <summary>
/// Fires when a monster of the given class is knocked out. Monsters that appear after the event has started waiting don't count.
/// </summary>
public sealed class MonsterDieEvent : GuideEventBase
{
    [EntityClass] public int myMonsterClassId;

    protected override void StartImpl()
    {
        foreach (var entity in GuideManager.FindCharacters(myMonsterClassId))
            if (entity.MyCharacter is { } monster) this.Listen(monster, nameof(monster.OnDie), Fire);
    }
}
