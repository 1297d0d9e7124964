using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Something that the foes of a wave do together, and one thing that whoever steers can do about it. Then, or when it has taken too long, they fight like anybody. Nobody does so on auto.
/// </summary>
internal abstract class CrowdAct : IDeed
{
    /// <summary>From here one sees what they are up to, and so long it lasts at most from then on.</summary>
    private const float InSight = 8, Longest = 15;

    /// <summary>One sees them first, and then is told.</summary>
    private const float HintAfter = 0.6f;

    /// <summary>Until then nobody falls, whoever strikes them.</summary>
    private const float Keeps = 0.55f;

    private const float AtPlace = 0.5f, Settles = 4, AtHand = 0.9f, DazeCosts = 0.25f, DazeKeeps = 0.2f, DazePaced = 0.6f, DazeShows = 1.6f;

    private static readonly float[] Slants = [0.45f, 1, 2, 8];
    private const float Aside = 2.4f;

    private readonly List<CharacterState> crowd = [];
    private readonly Dictionary<CharacterState, SceneObject> posts = [];
    private readonly NavigationPath path = new();
    private SceneObject? beside;
    private float seenAt = float.MaxValue;

    /// <summary>Where the arrow leads.</summary>
    public virtual SceneObject? Beckons => null;

    /// <summary>Whence somebody who joins in from afar comes at whoever steers; else from where he waits.</summary>
    public virtual Vector3? ComesFrom => null;

    public bool IsOver { get; private set; }

    /// <summary>Those who are still up, in their order.</summary>
    protected IReadOnlyList<CharacterState> Crowd => crowd;

    /// <summary>Whoever steers is near enough to see it.</summary>
    public bool IsSeen => seenAt < Time.Seconds;

    /// <summary>Seconds since then.</summary>
    protected float Since => IsSeen ? Time.Seconds - seenAt : 0;

    /// <summary>It goes on by itself, however long it takes.</summary>
    protected virtual bool IsDecided => false;

    /// <summary>While they carry the player's heroes these go as fast as that.</summary>
    public virtual float? HeroesPace => null;

    /// <summary>Whoever steers has done what the tip says.</summary>
    protected virtual bool IsAnswered => IsDecided;

    /// <summary>The key of what the player is told; nothing where their own words say it.</summary>
    protected abstract string? Tip { get; }

    public string? Asks => Tip is { } tip && Since > HintAfter ? TI18N.GetLang(tip) : null;

    /// <summary>With fewer there is nothing to do together.</summary>
    protected virtual int Least => 2;

    /// <summary>From whoever steers to them, along the ground.</summary>
    protected Vector3 Ahead => CharacterManager.Steered is { } hero && BattleUtil.Flat(Middle - hero.Object.Position) is var way && way.Length() > 0.1f ? Vector3.Normalize(way) : Vector3.UnitZ;

    /// <summary>The thing of the place, where they have to do with it.</summary>
    protected Plaything? Toy => SceneBaseManager.instance!.Object.GetComponentsBelow<Plaything>().Where(thing => BattleUtil.ReachPos(thing.Object.Position, Middle, InSight)).MinBy(thing => BattleUtil.V3ToV2Dis(thing.Object.Position, Middle));

    protected Vector3 Middle => crowd.Aggregate(Vector3.Zero, static (sum, one) => sum + one.Object.Position) / Math.Max(1, crowd.Count);

    public void Begin(IEnumerable<CharacterState> foes)
    {
        crowd.AddRange(foes);
        foreach (var one in crowd)
        {
            one.Keeps = Keeps;
            one.OnDead += static dead => Lean(dead, Vector3.UnitZ, 0);
            one.OnBeAttack += attacker =>
            {
                if (!IsOver && IsSeen && attacker == CharacterManager.Steered)
                    Struck(one, attacker);
            };
        }

        if (crowd.Count >= Least)
            Begin();
        else
            End();
    }

    /// <summary>Once a frame.</summary>
    public void Follow()
    {
        if (IsOver)
            return;
        crowd.RemoveAll(static one => one == null || one.isDie);
        if (CharacterManager.Steered is not { } hero || !IsDecided && (Since > Longest || crowd.Count < Least))
        {
            DeedLine.End(this, isDone: false);
            End();
            return;
        }

        if (!IsSeen && crowd.Exists(one => BattleUtil.ReachPos(one, hero, InSight)))
        {
            seenAt = Time.Seconds;
            DeedLine.Begin(this);
        }

        if (IsAnswered)
            DeedLine.End(this, isDone: true);

        foreach (var (one, post) in posts)
            Settle(one, post.Position);
        Play(hero);
    }

    public void End()
    {
        if (IsOver)
            return;
        IsOver = true;
        DeedLine.End(this, isDone: true);
        foreach (var one in crowd.ToArray())
            LetGo(one);
        foreach (var post in posts.Values)
            post.Destroy();
        posts.Clear();
        beside.Alive()?.Destroy();
        OnEnd();
    }

    /// <summary>Whoever steers has used a thing of the place, and it works there.</summary>
    public virtual void Use(Vector3 place) { }

    protected abstract void Begin();

    /// <summary>Once a frame, while it lasts.</summary>
    protected abstract void Play(CharacterState hero);

    /// <summary>The player's own hero has met one of them.</summary>
    protected abstract void Struck(CharacterState one, CharacterState hero);

    protected virtual void OnEnd() { }

    /// <summary>It stands there and fights nobody, until it is let go.</summary>
    protected void Station(CharacterState one, Vector3 place)
    {
        if (!posts.TryGetValue(one, out var post))
            posts[one] = post = new SceneObject("Post", SceneBaseManager.instance!.Object);
        post.Position = Navigation.Nearest(place, out var ground, 1) ? ground : one.Object.Position;
        one.GetComponent<Monster_AI>()?.StartEscape(post);
    }

    /// <summary>It is there at once.</summary>
    protected void Put(CharacterState one, Vector3 place)
    {
        Station(one, place);
        one.Object.Position = posts[one].Position;
    }

    /// <summary>Where whoever steers would stand to strike somebody.</summary>
    protected SceneObject? Beside(CharacterState? one)
    {
        if (one == null || one.isDie || CharacterManager.Steered is not { } hero)
            return null;
        if (beside == null)
            beside = new SceneObject("Beside", SceneBaseManager.instance!.Object);
        var (place, from) = (one.Object.Position, hero.Object.Position);
        // Where a gap lies between them, one comes round it.
        if (Navigation.Ray(from, place, out _, Navigation.WalkMask) && Navigation.FindPath(from, place, Navigation.WalkMask, path) && path.Corners.Count > 1)
            from = path.Corners[^2];
        beside.Position = Maths.MoveTowards(place, from, AtHand);
        return beside;
    }

    /// <summary>Who is next to whoever steers.</summary>
    protected CharacterState? Nearest(IEnumerable<CharacterState> some) =>
        CharacterManager.Steered is { } hero ? some.Where(static one => one != null && !one.isDie).MinBy(one => BattleUtil.V3ToV2Dis(one.Object.Position, hero.Object.Position)) : null;

    /// <summary>It fights, and still belongs to them.</summary>
    protected void Free(CharacterState one)
    {
        if (!posts.Remove(one, out var post))
            return;
        post.Destroy();
        one.Alive()?.GetComponent<Monster_AI>()?.StartEscape(null);
    }

    /// <summary>It is a foe like any other.</summary>
    protected void LetGo(CharacterState one)
    {
        Free(one);
        if (one != null && !one.isDie)
            (one.Keeps, one.Braced, one.Paced) = (0, 1, 1);
    }

    /// <summary>It lies where it is until it is let go, and is tender. Nobody falls before one has seen what has happened, and whoever was stunned would fly off with the next skill.</summary>
    protected void Daze(CharacterState one, CharacterState hero, float costs = DazeCosts)
    {
        Station(one, one.Object.Position);
        (one.Keeps, one.Braced, one.Paced) = (DazeKeeps, 1, DazePaced);
        one.CallLater(() => one.Keeps = 0, DazeShows);
        Rolling.Startle(one);
        one.Hp((int)(one.maxHp * costs), HUDType.DamagePlayer, true, hero, false);
    }

    /// <summary>It has had enough, however much it had left.</summary>
    protected static void Calm(CharacterState one, CharacterState hero)
    {
        (one.Braced, one.Paced, one.Keeps) = (1, 1, 0);
        one.Hp(one.maxHp, HUDType.DamagePlayer, false, hero, false);
    }

    /// <summary>Where a row has room that reaches so far to both sides, and its way: across the picture where that goes, else further into it, or beside what stands in the middle.</summary>
    protected (Vector3 Middle, Vector3 Way) RowAt(float half)
    {
        var (ahead, middle) = (Ahead, Middle);
        var right = Maths.RightOf(ahead);
        Vector3[] places = [middle, middle - ahead * Aside, middle + ahead * Aside, middle - right * Aside, middle + right * Aside];
        foreach (var way in Slants.Select(slant => Vector3.Normalize(right + ahead * slant)))
        {
            foreach (var place in places)
            {
                if (HasRoom(place, way * half))
                    return (place, way);
            }
        }

        return (middle, ahead);

        static bool HasRoom(Vector3 place, Vector3 way) => IsGround(place) && IsGround(place - way) && IsGround(place + way) && !Navigation.Ray(place - way, place + way, out _);

        static bool IsGround(Vector3 place) => Navigation.Nearest(place, out var ground, 1) && BattleUtil.ReachPos(ground, place, 0.25f);
    }

    /// <summary>It is inside something, and nobody can meet it.</summary>
    protected static void Hide(CharacterState one, bool isHidden)
    {
        (one.Invincible, one.Invisible) = (isHidden, isHidden);
        GameLibrary.SetCsInvisible(one, isHidden);
    }

    protected static void Say(CharacterState? one, string text, float seconds = 2)
    {
        if (one.Alive() is { isDie: false } speaker)
            FightWords.Say(speaker.Object, TI18N.GetLang(text), seconds);
    }

    /// <param name="way">To which side.</param>
    /// <param name="turns">A quarter lies on the ground.</param>
    /// <param name="high">So high above its place one sees it.</param>
    internal static void Lean(CharacterState one, Vector3 way, float turns, float high = 0)
    {
        foreach (var skin in one.GetSkins())
            skin.Alive()?.Roll(way, turns, 0, high);
    }

    /// <summary>It is seen in the air, or in the ground, turned around its own middle.</summary>
    /// <param name="turns">A whole one stands upright.</param>
    protected static void Pose(CharacterState one, Vector3 way, float turns, float high)
    {
        foreach (var skin in one.GetSkins())
            skin.Alive()?.Roll(way, turns, ThirdCamera.HeightOf(one.Object) / 2, high);
    }

    protected static SceneObject Show(string model, SceneObject parent, Vector3 at, float size = 1)
    {
        var made = new SceneObject(model, parent) { LocalPosition = at, LocalScale = new Vector3(size) };
        made.AddComponent<ModelRenderer>().Model = Resources.Load<Model>("models/" + model);
        return made;
    }

    /// <summary>On its last step it takes its place exactly.</summary>
    private static void Settle(CharacterState one, Vector3 place)
    {
        if (one != null && !one.isDie && one.pm is { } motion && BattleUtil.ReachPos(one.Object.Position, place, AtPlace) && GameLibrary.CanControlSwitch(motion))
            motion.FastMove(BattleUtil.Flat(place - one.Object.Position) * Math.Min(1, Settles * Time.Delta), false);
    }
}
