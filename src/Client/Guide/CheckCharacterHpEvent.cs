using Common;
using Engine;

namespace Client;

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
