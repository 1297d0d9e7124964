using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something that a unit carries for a while: stronger, slower, on fire. Each kind derives its own.</summary>
public partial class SkillBuff(float baseVal, long buffId, float existtime)
{
    /// <summary>Who carries it, and who gave it.</summary>
    public CharacterState? target, attacker;

    /// <summary>Its numbers show over the unit.</summary>
    public bool showHud = true;
    public long id = buffId;
    public float baseValue = baseVal;

    /// <summary>Seconds that it lasts.</summary>
    public float existTime = existtime;
    public CDTimer.CD? cd;
    public SkillBuffNode? node = QvDataNodeTable<SkillBuffNode>.GetSingleton().FindDataByType(buffId);

    /// <summary>What shows it on the unit.</summary>
    public SceneObject? buffGo;

    /// <summary>Buffs that it gives later.</summary>
    public List<SkillBuff> talentBuff = [];
    public SkillNode? skillNode;
    public long skillId;
    public int lvl;

    public List<RolePart> mCurRolePart = [];

    /// <summary>Starts its time and shows it.</summary>
    public virtual void Init() => NotYet.Built("SkillBuff.Init");

    /// <summary>Gives the unit its effect, in the strength that counts.</summary>
    public virtual void Excute(CharacterState cs, float mCurValue) { }

    /// <summary>Takes exactly that back.</summary>
    public virtual void Reverse(CharacterState cs, float mCurValue) => NotYet.Built("SkillBuff.Reverse");

    /// <summary>Ends it before its time.</summary>
    public virtual void Remove(CharacterState cs) => NotYet.Built("SkillBuff.Remove");
}
