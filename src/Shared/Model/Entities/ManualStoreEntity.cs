namespace Common;

/// <summary>A store with a menu.</summary>
public class ManualStoreEntity : StoreEntity
{
    public ManualStoreInfo ManualStoreInfo => (ManualStoreInfo)Info;

    public override int CanBuy(CharacterEntity character, int goodsId)
    {
        if (character.IsRunning(MyActionType.Disable) || character.IsRunning(MyActionType.AppearAnimation)) return ErrCode.ACTION_DISCARD;
        if (!Serves(character.Faction)) return ErrCode.FACTION_ERROR;
        if (GameEntityManager.Instance.GetEntityInfo(goodsId) is AccessoryInfo && character.IsAccessoryDiscard(goodsId))
            return ErrCode.ACCESSORY_DISCARD;
        return base.CanBuy(character, goodsId);
    }

    bool Serves(int faction)
    {
        var role = ManualStoreInfo.RoleType;
        if (role == RoleType.None) return StoreInfo.Faction < 0 || StoreInfo.Faction == faction;
        // Only the bomb mode has roles. In other modes, nobody can buy from a store that requires one.
        return (Game as GameTeamC4)?.GetRoleType(faction) == role;
    }
}
