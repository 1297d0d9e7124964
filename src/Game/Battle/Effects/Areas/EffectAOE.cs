using Harbour.Engine;
using static Harbour.Game.MobaObjectID;

namespace Harbour.Game;

/// <summary>A strike where the cast was aimed, or where its target stands.</summary>
public class EffectAOE : EffectAOECenter
{
    /// <summary>Effects of which a part tells where they strike.</summary>
    private static readonly Dictionary<(MobaObjectID Hero, int Site), string> Middles = new()
    {
        [(HeroJunTuan, 1)] = "daoguang", [(HeroLuosa, 3)] = "GameObject (2)/daoguang", [(HeroHuonv, 1)] = "fanwei",
        [(HeroJiansheng, 2)] = "GameObject/guagnren06",
    };

    private readonly List<Collider> around = [];

    protected override void Play()
    {
        var row = mCurSkillNode!;
        SetPosition();
        LayTrap();
        if (Middles.TryGetValue((attackerCs!.mCurMobalId, row.site), out var middle))
            pos = Object.Find(middle) ?? pos;
        if (!row.isSingle)
        {
            base.Play();
            return;
        }

        mCurMonsters.Clear();
        if (mHitTargetCs != null)
            mCurMonsters.Add(mHitTargetCs);
        else
            GetDamageRange();
        Hit(mCurMonsters);
    }

    /// <summary>Fills the list with whom the row allows within its radius, each once; a cast for one finds the first.</summary>
    protected void GetDamageRange()
    {
        var row = mCurSkillNode!;
        mCurMonsters.Clear();
        Physics.OverlapSphere(pos!.Position, distance, GameLibrary.GetAllLayer, around);
        foreach (var body in around)
        {
            if (body.GetComponent<CharacterState>() is not { } unit || !CheckHitCondition_NotNeedCsTar(unit)
                || mAllMonsters.Contains(unit))
                continue;
            mCurMonsters.Add(unit);
            mAllMonsters.Add(unit);
            if (row.isSingle)
                break;
        }
    }
}
