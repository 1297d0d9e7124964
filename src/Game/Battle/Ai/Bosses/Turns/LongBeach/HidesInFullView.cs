using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He stands in a row of hats with one over his eyes, all of him in full view, and is sure that nobody sees him. The friends play along. Whoever strikes him has found him; he tries two more
/// places, and each time drops a hat on whoever looks for him. For auto there is <see cref="Hides"/>.
/// </summary>
internal sealed class HidesInFullView(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Finds = 3, Places = 3;

    /// <summary>The row lies across the picture, so far beyond the middle.</summary>
    private const float Apart = 1.8f, Far = 0.7f;

    /// <summary>He has leapt there, and one sees him hide before one can find him.</summary>
    private const float LeapsHigh = 1.2f, Lands = 0.95f;

    /// <summary>He finds it all too funny.</summary>
    private const float Shivers = 0.012f, ShiverPace = 24, Shakes = 0.5f;

    /// <summary>Friends look for him right beside him, and say so after a while.</summary>
    private const float Beside = 1.05f, Behind = 0.5f, Search = 2.6f;

    private const float HatSize = 1.1f, HatFlies = 2.4f, WordsSeconds = 1.9f, Astonished = 5;
    private static readonly Vector3 OverEyes = new(0, -0.06f, 0.02f);

    private readonly string[] words = TI18N.GetLang("HidesWords").Split('|');
    private readonly SceneObject[] hats = new SceneObject[Places];
    private SceneObject? hat;
    private float hidesAt;
    private int at = -1, found;
    private bool isSearched;

    public override bool IsThere => true;

    public override bool LooksAway => true;

    public override (float Done, int All) Progress => (found, Finds);

    protected override float Waits => 15;

    protected override float Glance => 9;

    protected override bool IsDone => found == Finds;

    public override void Begin()
    {
        base.Begin();
        for (var n = 0; n < Places; n++)
            hats[n] = Show("gw_287", Spot(n), HatSize);
        Guest.OnBeAttack += Struck;
        Hide();
    }

    public override void Play()
    {
        if (Since < hidesAt)
            return;
        if (hat == null)
        {
            hat = PutOn("grey_hat", Bone.Head, OverEyes);
            FightSounds.Tell("bump", Guest);
            if (found > 0)
                Mind.LayMarks(Act);
        }

        Guest.Object.LookAt(Guest.Object.Position - IntoPicture);
        Mind.Roll(IntoPicture, Shivers * MathF.Max(0, MathF.Sin(Since * Shakes * MathF.Tau)) * MathF.Sin(Since * ShiverPace) + 0.001f);
        Seek();
    }

    public override void End()
    {
        base.End();
        Guest.OnBeAttack -= Struck;
        ComeBack();
        foreach (var other in hats)
            other.Destroy();
        hat.Alive()?.Destroy();
        if (IsDone)
            Mind.Outwit(null, Astonished);
        else
            Boast("NeverFound", WordsSeconds);
    }

    private Vector3 Spot(int n) => Beyond(Far, (n - (Places - 1) / 2f) * Apart);

    /// <summary>Somewhere else, as far from whoever looks for him as there is room.</summary>
    private void Hide()
    {
        if (at >= 0)
            hats[at].Active = true;
        var from = CharacterManager.Steered.Alive()?.Object.Position ?? Middle;
        at = Enumerable.Range(0, Places).Where(n => n != at).MaxBy(n => Between(Spot(n), from));
        hats[at].Active = false;
        (hidesAt, isSearched) = (Since + Lands, false);
        Mind.LeapTo(Spot(at), LeapsHigh);
    }

    private void Struck(CharacterState attacker)
    {
        if (attacker != CharacterManager.Steered || hat.Alive() is not { } worn || Since < hidesAt || IsDone)
            return;
        var off = BattleUtil.Flat(Guest.Object.Position - attacker.Object.Position);
        worn.GetComponent<Stuck>().Alive()?.Destroy();
        Flung.Begin(worn, worn.Position + (off.Length() > 0.1f ? Vector3.Normalize(off) : IntoPicture) * HatFlies, HatSize / 2);
        hat = null;
        FightSounds.Tell("bowled", Guest);
        ThirdCamera.instance.Alive()?.DoShake(1);
        Mind.Speak(words[found++], WordsSeconds);
        if (!IsDone)
            Hide();
    }

    /// <summary>They look everywhere but there.</summary>
    private void Seek()
    {
        var side = at * 2 < Places ? Beside : -Beside;
        foreach (var friend in Friends)
        {
            Await(friend, Guest.Object.Position + Maths.RightOf(IntoPicture) * side + IntoPicture * Behind, "wonder");
            if (!isSearched && Since > hidesAt + Search)
            {
                isSearched = true;
                FightWords.Say(friend.Object, TI18N.GetLang("CantSeeHim"), WordsSeconds, () => hat != null);
            }

            side = -side * 1.7f;
        }
    }
}
