using Harbour.Engine;

namespace Harbour.Game;

// Blows that follow each other, and the movements of skills.
public abstract partial class PlayerAnimator
{
    private const int AfterSkills = 4;
    private const float FollowUpSeconds = 2;
    private const byte StarElite = 4;

    /// <summary>So long after a blow's end the next one still belongs to it.</summary>
    private const float RowSeconds = 1;
    private float owesUntil;

    /// <summary>Seconds in which a run or a stance melts into a blow.</summary>
    private const float Strikes = 0.08f;
    private (int Blow, float At) ended = (0, float.NegativeInfinity);

    /// <summary>The blow that the chain has come to, and the one that was begun last.</summary>
    public int AttackCount = 1;
    public int LastAttackCount;

    /// <summary>When the last blow was begun.</summary>
    public float BlowAt { get; private set; } = float.MinValue;

    /// <summary>One sees it: it hasn't only been ordered, and then given way to something else, as to the first step out of a skill.</summary>
    internal bool HasBlowBegun => begunAt >= BlowAt;
    private float begunAt = float.MinValue;

    /// <summary>It follows no other blow: one waits for nothing but it.</summary>
    internal bool IsFirstBlow { get; private set; }

    internal void NoteBegun() => begunAt = Time.Seconds;

    /// <summary>The blow that the server knows of; -1 for none.</summary>
    public int curIndex = -1;

    /// <summary>For a moment the next blow is the second part of Hedda's second skill.</summary>
    public bool mDifaS2;

    /// <summary>Counts of skills and blows that some heroes' habits go by.</summary>
    public int mCurSkillTime, mCurAttackTime, huoNvPassivityNumber;

    /// <summary>How star elites strike.</summary>
    private static readonly int[] atkEliteOrder = [1, 2, 2, 1, 1, 2, 1, 1];
    private int atkEliteIndex;

    /// <summary>Strikes, or goes on striking once the last blow has come far enough. Ask each frame as long as it shall strike.</summary>
    public void ContinuousAttack()
    {
        if (!CanAttackState() || Time.Seconds < owesUntil)
            return;
        GameLibrary.BrokenInvisibility(cs);
        if (cs.CharData?.attrNode is MonsterAttrNode { types: StarElite })
            StarEliteAttack();
        else
            StartAttack();
    }

    public void StartAttack()
    {
        if (mDifaS2 && cs.mCurMobalId == MobaObjectID.HeroDifa)
        {
            SetSkillAnimator(202);
            CancelDifaSkill2();
            return;
        }

        var step = StepOf(StateName());
        if (step == 0)
        {
            SetParameter("Prepare", 0);
            (AttackCount, LastAttackCount) = (NextInRow, 0);
        }
        else if (step is > 0 and < 5)
        {
            AttackCount = Math.Min(NextAttack(AttackCount), step + 1);
        }

        if (AttackCount == LastAttackCount)
            return;
        LastAttackCount = AttackCount;
        IsFirstBlow = step == 0;
        SetAttackAnimator();
        RandomPlayDialogMusic(mAttackDlgRatio);
    }

    /// <summary>A step aside, a skill or a finger that taps doesn't end the row of whoever is steered: the next blow is the one that would have followed.</summary>
    private int NextInRow => CharacterManager.Steered == cs && ended.Blow < GameLibrary.GetAttackCount(cs) && Time.Seconds - ended.At is >= 0 and < RowSeconds ? ended.Blow + 1 : 1;

    /// <summary>Whoever walked out of a blow waits with the next one for as long as it would have taken.</summary>
    internal void Owe(float seconds) => owesUntil = Time.Seconds + seconds;

    /// <summary>A blow is over. One that was broken off before it landed comes once more.</summary>
    internal void NoteBlow(string state, bool isBrokenOff) => ended = (StepOf(state) - (isBrokenOff ? 1 : 0), Time.Seconds);

    /// <summary>They choose their blow from the stance, in an order of their own.</summary>
    public void StarEliteAttack()
    {
        if (StepOf(StateName()) != 0 || ani!.IsInTransition())
            return;
        SetParameter("Prepare", 0);
        AttackCount = atkEliteOrder[atkEliteIndex];
        atkEliteIndex = (atkEliteIndex + 1) % atkEliteOrder.Length;
        SetAttackAnimator();
        RandomPlayDialogMusic(mAttackDlgRatio);
    }

    /// <summary>Plays a skill's movement: its place, or for a later segment the place, 0 and the segment, such as 202.</summary>
    public void SetSkillAnimator(int index)
    {
        if (ani != null)
            ani.SetTrigger("Skill" + index);
        SetSkillIndex(index);
        cs.animatorSystem.Alive()?.OnAnimatorStart("Skill" + index);
    }

    /// <summary>A skill without a movement ends the blow.</summary>
    public void SetNoAnimatorSkill(int index) => SetParameter("Attack", 0);

    /// <summary>Opens the time in which a blow becomes the second part of Hedda's second skill.</summary>
    public void SetDifaSkill2State()
    {
        mDifaS2 = true;
        CancelCalls(CancelDifaSkill2);
        CallLater(CancelDifaSkill2, FollowUpSeconds);
    }

    public void VictoryMovement()
    {
        if (ani != null)
            ani.SetTrigger("Victory");
    }

    public void Summon()
    {
        if (ani != null)
            ani.SetTrigger("Summon");
    }

    /// <summary>The state's name; none without a machine.</summary>
    protected string? StateName() => ani == null ? null : ani.Current().State?.Name;

    private void CancelDifaSkill2()
    {
        mDifaS2 = false;
        CancelCalls(CancelDifaSkill2);
    }

    /// <summary>0 where a chain begins, the blow's number in a blow, -1 elsewhere. A skill that lets one strike is as good as over.</summary>
    private static int StepOf(string? state) => state switch
    {
        "Prepare" or "Run" => 0,
        not null when state.StartsWith("Skill", StringComparison.Ordinal) => 0,
        "Attack1" => 1,
        "Attack2" => 2,
        "Attack3" => 3,
        "Attack4" => 4,
        "Attack5" => 5,
        _ => -1,
    };

    /// <summary>The blow that may follow now: the present one until it has come far enough.</summary>
    private int NextAttack(int current)
    {
        if (ani!.IsInTransition()) // the next one has just begun
            return current;
        var row = cs.CharData?.attrNode?.skill_id?.ElementAtOrDefault(current - 1) is { } id and > 0
            ? GameLibrary.skillNodeList?.GetValueOrDefault(id)
            : null;
        var after = row is { site: 0 } ? row.castBefore : 0.5f;
        var played = ani.Current().NormalizedTime;
        if (played <= after || played >= 1)
            return current;
        return current + 1 > GameLibrary.GetAttackCount(cs) ? 1 : current + 1;
    }

    private void SetAttackAnimator()
    {
        SendPlayerAttack();
        if (ani == null || ani.Next().State?.Name != "Attack" + AttackCount) // else it has begun, and is only asked for once more
            BlowAt = Time.Seconds;
        SetParameter("Speed", 0);
        SetParameter("Attack", AttackCount);
        if (CharacterManager.Steered == cs && StoryRules.IsStory && ani != null && ani.IsInTransition() && StepOf(ani.Next().State?.Name) == 0)
            ani.CrossFade("Attack" + AttackCount, Strikes / ani.Current().Length); // nobody first comes to a stop, or sets off, to strike
        cs.animatorSystem.Alive()?.OnAnimatorStart("Attack" + AttackCount);
        SetSkillIndex(AttackCount + AfterSkills);
        if (cs.state is Modestatus.Player or Modestatus.NpcPlayer)
            cs.SetForward();
    }

    /// <summary>Others who are there see the player's hero strike.</summary>
    private void SendPlayerAttack()
    {
        if (curIndex == AttackCount || !cs.IsMainHero)
            return;
        ClientSendDataMgr.GetSingle().GetWalkSend().SendAttack(cs.attackTarget.Alive()?.keyId ?? 0, AttackCount);
        curIndex = AttackCount;
    }

    private void SetParameter(string name, int value)
    {
        if (ani != null)
            ani.SetInt(name, value);
    }
}
