using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What becomes of a sneeze of somebody full of powder: it throws him high up, and he comes down on his head. All whom it meets fly, too, and are black from head to foot. He pays more for it if the player has got away.
/// </summary>
internal abstract class Sneezes(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>What it costs him, of all health, and so much if nobody has got away. Friends in its way pay that, and it leaves them so much.</summary>
    private const float Costs = 0.11f, CostsInOpen = 0.035f, Hurts = 0.16f, Leaves = 0.2f;

    /// <summary>Whoever plays pays that, more each time.</summary>
    private const float HurtsFirst = 0.3f, Dearer = 0.5f;

    /// <summary>He goes up towards whoever looks on, so that he is seen larger and larger, and comes down on his head.</summary>
    private const float Sky = 2.3f, Towards = 1.2f, FlightSeconds = 1.5f, Turns = 3.5f, OnHisHead = 4.5f, OnHisHeadInOpen = 1.6f;

    private const float Swells = 0.45f, Reddens = 0.6f, SootSeconds = 6, Answers = 1;
    private const string Blast = "Effect/Prefabs/Team/great-blow";

    protected const float WordsSeconds = 1.8f;

    private static readonly Vector3 Hot = new(1, 0.15f, 0.05f);

    private readonly Vector3 size = guest.Object.LocalScale;
    private Vector3 sneezedAt;
    private float sneezesAt = float.MaxValue;
    private bool isMet;

    protected override bool IsDone => Time.Seconds > sneezesAt + FlightSeconds;

    /// <summary>Whoever was in its way has paid for it, and only the first time is that forgiven.</summary>
    public override bool IsAnswered => IsDone && (!isMet || Mind.Missed <= 1);

    public override bool IsWonAtLast => true;

    public override bool IsThere => true;

    public override bool ShowsFace => !HasSneezed;

    protected bool HasSneezed => sneezesAt < float.MaxValue;

    protected bool IsMet => isMet;

    /// <summary>How often he has sneezed before: each time he says something else.</summary>
    protected abstract int Times { get; }

    /// <summary>Nothing of it comes there.</summary>
    protected abstract bool IsHidden(Vector3 place);

    protected void NoteMet(EffectBossWarn mark) => isMet = CharacterManager.Steered is { } hero && mark.Meets(hero);

    /// <summary>So full he is, from 0 to 1.</summary>
    protected void Swell(float held)
    {
        Guest.Object.LocalScale = size * (1 + Swells * held * held * (1 + 0.1f * MathF.Sin(Time.Seconds * 30)));
        Dye(Hot, Reddens * held);
    }

    protected void Fly()
    {
        var gone = Math.Min(1, (Time.Seconds - sneezesAt) / FlightSeconds);
        var up = Maths.Thrown(gone);
        Guest.Object.Position = sneezedAt - IntoPicture * (Towards * up);
        Mind.Roll(Vector3.UnitZ, Turns * gone, Sky * up);
    }

    /// <param name="red">What is red now is what he meets.</param>
    protected void Sneeze(EffectBossWarn? red)
    {
        (sneezesAt, sneezedAt) = (Time.Seconds, Guest.Object.Position);
        Guest.Object.LocalScale = size;
        Mind.PutUp(sneezedAt);
        EffectPool.Instance.Show(Blast, sneezedAt, 2);
        EffectPool.Instance.Show($"Effect/Prefabs/monster/{Guest.GetMobaName()}/act", sneezedAt, 2);
        AudioController.Instance.PlayMusic(0, 4, Guest.GetMobaName() + "/Boom", Guest, true);
        FightSounds.Say("big-one");
        ThirdCamera.Shake(5);
        Bang.HoldFrame();
        Say("Choo", WordsSeconds);
        foreach (var friend in Friends.Where(friend => !IsHidden(friend.Object.Position)).ToArray())
            Blacken(friend);
        if (red.Alive() is { IsFree: false } mark)
            mark.Land();
        CostPlainly(isMet ? CostsInOpen : Costs);
        DeedLine.End(this, !isMet);
        if (isMet)
            Blacken(CharacterManager.Steered!);
    }

    public override void End()
    {
        base.End();
        ComeBack();
        Guest.Object.LocalScale = size;
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        if (!IsDone)
            return;
        Mind.LieLow("kicks", isMet ? OnHisHeadInOpen : OnHisHead, Vector3.UnitZ, 0.5f, sharesUp: true);
        if (!isMet)
        {
            Say("NobodyBlesses", Times, 2 * WordsSeconds);
            return;
        }

        // Whoever was in its way is at least polite.
        if (CharacterManager.Steered is { isDie: false } hero)
            FightWords.Say(hero.Object, TI18N.GetLang("BlessYou"), WordsSeconds);
        Mind.CallLater(() => Say("ThanksForBlessing", WordsSeconds), Answers);
    }

    private void Blacken(CharacterState one)
    {
        one.AddStatesOf(Thrown, Guest);
        if (one == CharacterManager.Steered)
        {
            one.Hp((int)(one.maxHp * HurtsFirst * (1 + Dearer * Mind.Missed++)), HUDType.DamageEnemy, true, Guest, false);
            Battle?.NoteBite();
        }
        else
        {
            Hurt(one, Math.Clamp(one.currentHp - Leaves * one.maxHp, 0, Hurts * one.maxHp));
        }

        Soot.On(one, SootSeconds);
    }
}
