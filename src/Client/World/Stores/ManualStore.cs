using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A seller whose menu opens when a character approaches.</summary>
public sealed class ManualStore : Store
{
    /// <summary>The fraction of the turn towards the customer that is left after each thirtieth of a second.</summary>
    const float TurnDamping = 0.8f;

    const float SpeechTime = 2;

    List<int> myGoodsList = [];
    MyCharacter? waitingCustomer;
    Routine? myRotateCoroutine;

    public MyManualStoreInfo myStoreInfo;

    /// <summary>Whether the seller greets customers: by turning to them, and sometimes by speaking.</summary>
    public bool myFollowRot, mySpeek;

    /// <summary>The keys of the seller's lines start with this prefix, which is followed by a number.</summary>
    public string myRobotSpeekPrefix = "weapon_robot_";
    public int myRobotSpeekStartIndex = 2, myRobotSpeekMaxIndex = 21;
    public float myRobotSpeekPercent = 0.4f;

    public SceneObject? myEnterTrigger;

    /// <summary>Its material shows which side the seller serves.</summary>
    public Renderer? myRenderer;
    public List<Material> myFriendMats = [], myEnermyMats = [];

    /// <summary>Whether the menu is open for the local player.</summary>
    public bool IsOpen { get; private set; }

    public override int myClassId => myStoreInfo.ClassId;
    public ManualStoreEntity? myStoreEntity => myEntity as ManualStoreEntity;

    public override void DoStart()
    {
        base.DoStart();
        if (myStoreInfo.myInfo.Faction < 0) return;
        var materials = myStoreInfo.myInfo.Faction == MeManager.Faction ? myFriendMats : myEnermyMats;
        if (materials.Count > 0) myRenderer?.Material = materials[0];
    }

    public bool CanShowMenu(MyCharacter character)
    {
        var faction = myStoreInfo.myInfo.Faction;
        if (faction >= 0 && faction != character.GetFaction()) return false;
        var agent = character.myActionAgent;
        if (agent.IsCurrentActionType(MyActionType.Disable) || agent.IsCurrentActionType(MyActionType.AppearAnimation)) return false;
        return character.myCharacterEntity!.IsPlayer;
    }

    /// <summary>Called when the local player's character has come to the store.</summary>
    public void EnterStore(List<int> goodsList)
    {
        var me = MeManager.MainCharacter!;
        myGoodsList = goodsList;
        StopWaiting();
        if (CanShowMenu(me)) ShowMenu();
        else WaitForCustomer(me);
        if (myFollowRot) myRotateCoroutine ??= Run(StartFollow(me.Obj));
        if (mySpeek) Speak();
        TriggerManager.Play(myEnterTrigger, Obj);
    }

    public void LeaveStore()
    {
        StopWaiting();
        IsOpen = false;
        StoreMenuManager.Instance?.Hide(myClassId);
        StopFollow();
    }

    public void StopFollow()
    {
        myRotateCoroutine?.Stop();
        myRotateCoroutine = null;
    }

    public void ShowMenu()
    {
        IsOpen = true;
        StoreMenuManager.Instance?.Show(myClassId, myEntity!.Id, myGoodsList);
    }

    void ActionEndHandler(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (!CanShowMenu(waitingCustomer!)) return;
        StopWaiting();
        ShowMenu();
    }

    /// <summary>Waits until the customer can buy. For example, it may still have to finish its entrance.</summary>
    void WaitForCustomer(MyCharacter customer)
    {
        waitingCustomer = customer;
        customer.myActionAgent.OnActionEnd += ActionEndHandler;
    }

    void StopWaiting()
    {
        waitingCustomer?.myActionAgent.OnActionEnd -= ActionEndHandler;
        waitingCustomer = null;
    }

    void Speak()
    {
        var random = Host.Current.Random;
        if (random.NextSingle() >= myRobotSpeekPercent) return;
        var number = random.Next(myRobotSpeekStartIndex, myRobotSpeekMaxIndex + 1);
        MyEventManager.FireSpeek(Obj, LanguageManager.Instance.GetText($"{myRobotSpeekPrefix}{number}"), SpeechTime);
    }

    IEnumerator StartFollow(SceneObject target)
    {
        while (target.IsAlive())
        {
            var direction = (target.Position - Obj.Position) with { Y = 0 };
            var fraction = 1 - MathF.Pow(TurnDamping, Time.FramesAt30Fps);
            if (direction.LengthSquared() > Const.Epsilon)
                Obj.Rotation = Quaternion.Lerp(Obj.Rotation, Space.LookAlong(direction), fraction);
            yield return null;
        }
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (waitingCustomer != null || myRotateCoroutine != null) LeaveStore();
    }
}
