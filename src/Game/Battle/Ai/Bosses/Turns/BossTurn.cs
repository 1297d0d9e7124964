using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What turns a guest's fight round: nobody can fight him meanwhile, because there is something else to do. It comes from who he is, and afterwards he is
/// another one: the rows of his acts say how.
/// </summary>
internal abstract class BossTurn(Boss_AI mind, CharacterState guest, BossActNode act)
{
    /// <summary>Those who come with it are of this share of his level.</summary>
    private const float Level = 0.4f;

    private float begun;

    protected readonly List<CharacterState> others = [];

    /// <summary>Who doesn't find out what to do waits no longer than this.</summary>
    protected virtual float Longest => 24;

    protected Boss_AI Mind => mind;

    protected CharacterState Guest => guest;

    protected BossActNode Act => act;

    /// <summary>Where he stood as it began.</summary>
    protected Vector3 Middle { get; set; }

    protected float Since => Time.Seconds - begun;

    /// <summary>One can strike him meanwhile, but it costs him next to nothing.</summary>
    public virtual bool IsThere => false;

    /// <summary>Where the arrow leads meanwhile, and what shines there if it is a thing of the place.</summary>
    public virtual SceneObject? Beckons => null;

    /// <summary>So many times as fast as in a fight heroes go meanwhile; without it they run, as wherever nobody can be fought.</summary>
    public virtual float? HeroesPace => null;

    /// <summary>Whoever plays strikes something that he does, where they stand.</summary>
    public virtual bool TakesBlows => false;

    /// <summary>Where he walks meanwhile.</summary>
    public virtual Vector3? GoesTo => null;

    /// <summary>Whoever moves or strikes now has it go wrong.</summary>
    public virtual bool IsWatching => false;

    /// <summary>For so long he marks nothing after it.</summary>
    public virtual float Calm => 0;

    /// <summary>How many come with it.</summary>
    protected int InAll => act.brings[0][1];

    public bool IsOver => IsDone || Since > Longest;

    protected abstract bool IsDone { get; }

    /// <summary>What a player is told as it begins, if nobody says it.</summary>
    protected abstract string? Tip { get; }

    public virtual void Begin()
    {
        (begun, Middle) = (Time.Seconds, guest.Object.Position);
        (guest.Invincible, guest.Invisible) = (!IsThere, !IsThere);
        if (Tip is { } tip)
            Tell(tip);
    }

    protected void Tell(string tip)
    {
        if (CharacterManager.IsSteered)
            CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang(tip), () => !IsOver);
    }

    public virtual void Play() { }

    public virtual void End()
    {
        (guest.Invincible, guest.Invisible) = (false, false);
        foreach (var one in others)
        {
            one.OnDead -= Leave;
            if (one != null && !one.isDie)
                one.GetComponent<Monster_AI>()?.StopMonsterAI();
        }
    }

    /// <summary>Something of his has struck him.</summary>
    public virtual void Meet() { }

    /// <param name="bears">What each bears, as a share of his health.</param>
    protected void Call(float bears, Func<int, Vector3> place) =>
        mind.Summon(act.brings[0][0], InAll, MathF.Max(1, guest.CharData!.lvl * Level), bears, place, one =>
        {
            others.Add(one);
            one.OnDead += Leave;
            Join(one);
        });

    protected virtual void Join(CharacterState one) { }

    protected virtual void Lose(CharacterState one) { }

    /// <summary>Those who fight beside the player's hero.</summary>
    protected static IEnumerable<CharacterState> Friends =>
        (SceneBaseManager.instance.Alive()?.players ?? []).Where(static hero => hero != null && !hero.isDie && hero != CharacterManager.Steered);

    /// <summary>Away from whoever looks on.</summary>
    protected static Vector3 IntoPicture => ThirdCamera.instance.Alive()?.IntoPicture ?? Vector3.UnitZ;

    /// <summary>As it is seen, to the side on which the player's hero is: what happens between the two shows best there.</summary>
    protected Vector3 HerosSide
    {
        get
        {
            var right = Maths.RightOf(IntoPicture);
            return CharacterManager.Steered is { } hero && Vector3.Dot(hero.Object.Position - Middle, right) < 0 ? -right : right;
        }
    }

    /// <summary>Their own mind rests, or they fight on.</summary>
    protected static void Rest(CharacterState friend, bool isResting)
    {
        if (friend != null && friend != CharacterManager.Steered && friend.GetComponent<BasePlayerAI>().Alive() is { } own)
            own.Enabled = !isResting;
    }

    /// <summary>The player's hero is at a blow or a skill.</summary>
    protected static bool Strikes(CharacterState hero) => hero.mCurSkillStatus is >= SkillStatus.attack1 and <= SkillStatus.skill4;

    protected static float Between(Vector3 one, Vector3 other) => BattleUtil.V3ToV2Dis(one, other);

    /// <summary>So far beyond the middle of his floor, and so far to the right, as one sees it: beyond it nobody hides him.</summary>
    protected Vector3 Beyond(float far, float right = 0)
    {
        var way = IntoPicture;
        return Navigation.Nearest(Mind.MiddleOfFloor + way * far + Maths.RightOf(way) * right, out var ground, 1) ? ground : Mind.MiddleOfFloor;
    }

    /// <summary>Shows a thing somewhere in his hall.</summary>
    protected SceneObject Show(string model, Vector3 place, float size = 1)
    {
        var made = new SceneObject(model, Guest.Object.Parent) { Position = place, LocalScale = new Vector3(size) };
        made.AddComponent<ModelRenderer>().Model = Resources.Load<Model>("models/" + model);
        return made;
    }

    /// <summary>He flies, head over heels.</summary>
    /// <param name="gone">How much of the way he has behind him.</param>
    protected void Fling(Vector3 from, Vector3 to, float high, float turns, float gone)
    {
        guest.Object.Position = Vector3.Lerp(from, to, gone) + Vector3.UnitY * (4 * high * gone * (1 - gone));
        Roll(to - from, turns * gone);
    }

    private void Roll(Vector3 way, float turns)
    {
        foreach (var skin in guest.GetSkins())
            skin.Alive()?.Roll(way, turns, ThirdCamera.HeightOf(guest.Object) / 2, 0);
    }

    /// <summary>Somewhere around him where one can stand.</summary>
    protected Vector3 Around(float degrees, float far)
    {
        var place = Middle + Vector3.Transform(Vector3.UnitZ * far, Maths.Turn(degrees, Vector3.UnitY));
        return Navigation.Nearest(place, out var ground, far) ? ground : Middle;
    }

    private void Leave(CharacterState one)
    {
        one.OnDead -= Leave;
        Lose(one);
    }
}
