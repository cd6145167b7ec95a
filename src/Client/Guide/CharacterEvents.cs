using Common;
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

/// <summary>Fires when a character's health changes to at least <c>myHp</c> points or, with <c>myLess</c>, to at most that many.</summary>
public sealed class CheckCharacterHpEvent : GuideEventBase
{
    public string mySourcePath = "";
    public int myHp;
    public bool myLess;

    protected override void StartImpl()
    {
        if (GuideManager.Find<MyCharacter>(mySourcePath)?.myCharacterEntity is not { } character) return;
        this.Listen(character, nameof(character.OnHpUpdated), () =>
        {
            var points = (int)(Formula.Int2Float(character.Hp) * character.GetProp(PropType.MaxHp));
            if (myLess ? points > myHp : points < myHp) return;
            this.StopListening(character);
            Fire();
        });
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
