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

/// <summary>Somebody's health changes and is then so many points or more; or so many or less.</summary>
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

/// <summary>One of the monsters of a class that are there when the lesson begins to wait is knocked out.</summary>
public sealed class MonsterDieEvent : GuideEventBase
{
    [EntityClass] public int myMonsterClassId;

    protected override void StartImpl()
    {
        foreach (var entity in GuideManager.FindCharacters(myMonsterClassId))
            if (entity.MyCharacter is { } monster) this.Listen(monster, nameof(monster.OnDie), Fire);
    }
}
