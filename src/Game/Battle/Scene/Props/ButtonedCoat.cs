using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A coat stand comes buttoned up, and buttons up again: as long as its shield holds, gold belts close the coat, seen from all sides. Opened, they burst.</summary>
internal sealed class ButtonedCoat : Component
{
    /// <summary>The first shield, as a share of all health: plain blows would take long.</summary>
    private const float FirstShield = 0.6f;

    private const string Look = "ring_gold";

    /// <summary>Whoever has been told to use a skill, and has used one so near, has done so, whatever it met: the coat opens so long after it, if the skill hasn't opened it by then.</summary>
    private const float Near = 4.5f, Lands = 0.7f, Passes = 1.2f;

    /// <summary>How much wider a belt's band is than that of a ring on the ground, where its middle is, and how far belts fly in how long.</summary>
    private const float Band = 3.5f, Middle = 0.05f, Bursts = 0.45f, Widest = 3.2f, Up = 1.4f;

    /// <summary>How high they lie, seen from the bone that carries them, and how wide.</summary>
    private static readonly (Bone On, float High, float Wide)[] Places = [(Bone.Hips, 0.42f, 1.32f), (Bone.Hips, 0.74f, 1.12f), (Bone.Chest, 0.16f, 1.15f)];

    private readonly List<SceneObject> belts = [], bursting = [];
    private CharacterState stand = null!;
    private bool isShut;
    private float openedAt;

    protected override void OnStarted()
    {
        stand = GetComponent<CharacterState>()!;
        foreach (var (_, _, wide) in Places)
        {
            belts.Add(Make(Object, new Vector3(wide, Band, wide)));
            belts[^1].Active = false;
        }

        if (StoryRules.IsEarlyOrdinary && CharacterManager.IsSteered && !BattleUtil.IsBoss(stand.CharData))
            stand.MagicShields = FirstShield * stand.maxHp;
    }

    protected override void OnFrame()
    {
        var shuts = !stand.isDie && stand.MagicShields > 0;
        if (shuts != isShut)
        {
            isShut = shuts;
            if (!isShut)
                Burst();
            foreach (var belt in belts)
                belt.Active = isShut;
        }

        if (isShut && IsMeant() && SceneBaseManager.instance.Alive() is HeroTeamScene battle)
            battle.OpenCoat(stand);
        var share = (Time.Seconds - openedAt) / Bursts;
        foreach (var belt in bursting)
        {
            if (belt == null)
                continue;
            belt.LocalScale = new Vector3(Maths.Lerp(1, Widest, share), Band * (1 - share), Maths.Lerp(1, Widest, share));
            belt.Position += new Vector3(0, Up * Time.Delta, 0);
        }
    }

    /// <summary>They lie on the body as one sees it, wherever a blow has thrown it.</summary>
    protected override void OnLateFrame()
    {
        if (!isShut || GetComponent<ModelRenderer>() is not { } body)
            return;
        for (var i = 0; i < belts.Count; i++)
        {
            var (on, high, _) = Places[i];
            var bone = body.DrawnAt(on);
            belts[i].Position = Vector3.Transform(new Vector3(0, high - Middle * Band, 0), bone);
            if (Matrix4x4.Decompose(bone, out _, out var turn, out _))
                belts[i].Rotation = turn;
        }
    }

    private bool IsMeant() => StoryRules.IsEarly && CharacterManager.Steered is { LastCast: { Skill.site: > 0 } cast } hero && Time.Seconds - cast.At is > Lands and < Passes
        && BattleUtil.ReachPos(stand.Object.Position, hero.Object.Position, Near);

    private void Burst()
    {
        openedAt = Time.Seconds;
        bursting.Clear();
        foreach (var belt in belts)
        {
            var flies = Make(Object.Parent, belt.LocalScale);
            (flies.Position, flies.Rotation) = (belt.Position, belt.Rotation);
            flies.Destroy(Bursts);
            bursting.Add(flies);
        }
    }

    private static SceneObject Make(SceneObject? parent, Vector3 size) =>
        new SceneObject("Belt", parent) { LocalScale = size }.LookLike(Look);
}
