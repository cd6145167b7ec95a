using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>The player's marbles. The text shakes when the amount changes.</summary>
public sealed class MoneyText : GameUIBase
{
    Routine? shakeRoutine;
    Vector3 restPosition;

    public Text myText;
    public float myShakeAmount = 10, myShakeTime = 0.5f;

    protected override void WhenCreated() => restPosition = myText.Obj.LocalPosition;
    protected override void WhenDisabled() => myText.Obj.LocalPosition = restPosition;

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        this.StopListening(previous?.myCharacterEntity);
        if (current?.myCharacterEntity is not { } me) return;
        this.Listen(me, nameof(me.OnMoneyUpdated), HandleOnMoneyUpdated);
        HandleOnMoneyUpdated(me);
    }

    void HandleOnMoneyUpdated(CharacterEntity character)
    {
        myText.Content = $"{character.Money}";
        shakeRoutine?.Stop();
        if (Obj.ActiveInTree) shakeRoutine = Run(Shake());
    }

    System.Collections.IEnumerator Shake()
    {
        var random = Host.Current.Random;
        for (var left = 1f; left > 0; left -= Time.Delta / myShakeTime)
        {
            var offset = new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, 0);
            myText.Obj.LocalPosition = restPosition + offset * (2 * myShakeAmount * left);
            yield return null;
        }
        myText.Obj.LocalPosition = restPosition;
    }
}
