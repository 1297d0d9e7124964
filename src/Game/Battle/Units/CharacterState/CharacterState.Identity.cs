using Harbour.Engine;

namespace Harbour.Game;

// Who the unit is, told by the name of its model.
public sealed partial class CharacterState
{
    /// <summary>The hero that it is; none for everybody else.</summary>
    public MobaObjectID mCurMobalId;

    private string mMobaName = "";

    /// <summary>The model's name without its variant: "boss_023" for "boss_023_a(Clone)".</summary>
    public string GetMobaName()
    {
        if (mMobaName.Length > 0)
            return mMobaName;
        var name = Name.Contains("(Clone)", StringComparison.Ordinal) ? Name.Replace("(Clone)", "", StringComparison.Ordinal).Trim() : Name;
        var parts = name.Split('_');
        return mMobaName = parts.Length > 1 ? parts[0] + "_" + parts[1] : name;
    }

    public MobaObjectID GetMobalIdByStr() => GameLibrary.GetHeroMobaId(GetMobaName());

    public override short GetRoleType() => (short)mCurMobalId;

    public AttackBase GetAttackScript() => AttackScripts.Make(this);

    private void TakeVoices(HeroData hero)
    {
        if (DatasManager.Instance.GetData<PB_Datas.SkinData>(hero.skinId) is { dlgAmount: > 0 } skin)
            mAmountDlg = skin.dlgAmount;
    }
}
