/*
 * Turns one block of text into the roster of clubs and players, once, before the first use of
 * Footballers. The static constructor cuts the text into clubs, each club into its four position
 * lines and each line into names, and makes one Footballer per name. The results are published as
 * three views that share one order: club by club as in the text, and from goalkeepers to forwards
 * within a club. Nothing is looked up by key, so callers that combine the views rely on that
 * order.
 */
namespace Fieldmark.Backend.World;

/// <summary>Somebody who plays for a club, season after season.</summary>
public sealed record Footballer(string FirstName, string SecondName, CardPosition Position, string Club);

/// <summary>The invented clubs and everybody who has ever been on their books.</summary>
public static class Footballers
{
    /// <summary>
    /// Club i here owns entries 4 * i to 4 * i + 3 of ByClubAndPosition. Kestrel Quay is club 1, so
    /// its midfielders, the third list, are at 1 * 4 + 2 = 6.
    /// </summary>
    public static readonly IReadOnlyList<string> Clubs;

    /// <summary>
    /// The same Footballer objects as in ByClubAndPosition, laid end to end in the same order.
    /// </summary>
    public static readonly IReadOnlyList<Footballer> All;

    /// <summary>Four lists a club: its goalkeepers, defenders, midfielders and forwards, the regulars first.</summary>
    public static readonly IReadOnlyList<Footballer[]> ByClubAndPosition;

    // A club a block: its name, then goalkeepers, defenders, midfielders and forwards, the regulars first.
    const string Books = """
        Averno Tide
        Otis Pellard, Marisol Kade
        Bram Tollivar, Ikenna Odusol, Sanna Rautivo, Pavlos Kerimis, Dagny Storvig
        Luka Oderin, Farida Benzour, Cillian Marrowby, Hiro Tanegai, Beatriz Solvane
        Dario Venn, Chidi Amakore, Vesna Dravik, Teo Brisante

        Kestrel Quay
        Anselm Fyrdal, Wanjiru Kethi
        Sefa Brannik, Hamish Corrow, Nuno Estravel, Aylin Dorukan, Jonas Wetherlin
        Elowen Tressider, Mateo Quintrel, Rafiq Sundaray, Jiho Seorim, Katya Velinska
        Tobi Marrash, Leilani Kahoru, Perrin Ashlock, Emeka Tundaro

        Solenne
        Corentin Vasselin, Mina Yorukai
        Odo Vasker, Amadou Kerrane, Ingrid Solhaven, Thibault Crennel, Ravi Mandokar
        Ama Quillard, Jules Aumeret, Yusra Tahirou, Emil Kraslov, Pilar Ondavela
        Rémy Chantelou, Sora Minazuke, Fenna Dijkmoor, Kwabena Ofosira

        Brackwater
        Gethin Marrick, Dilara Sezgir
        Kaito Ferrand, Una Thackwood, Bogdan Velescar, Isla Grennoch, Tendai Mukoriwa
        Rhys Colloway, Moana Terehiva, Piotr Walnecki, Nadia Zerroua, Owen Starbrook
        Yara Costin, Callum Dreyfoot, Stellan Orrby, Zinzi Makholwe

        Ilvesta
        Noor Haldane, Eino Kallaranta
        Aada Virtolm, Jaan Teerumets, Olumide Adekaro, Milica Stojnar, Lars Hegglind
        Rui Pellanor, Saara Ilvola, Timur Askarbek, Greta Lindquell, Ngozi Umelani
        Veikko Saarnela, Hana Kurosame, Astrid Fjellbring, Dmitri Voranek

        Monte Ocaso
        Santiago Verdelar, Amparo Lisquez
        Baltasar Ruedano, Luz Carmenara, Inti Huallcapa, Nicanor Trevelo, Ximena Arrovel
        Thiago Marembo, Paloma Cerranza, Joaquín Estivar, Killa Sumaqui, Abel Montarra
        Ines Valcour, Milo Aster, Rosendo Galvaire, Adaeze Onwukari

        Vellamar
        Stelios Korvathis, Gianna Torvelli
        Enzo Baldamar, Despina Kalloura, Marko Ristevan, Zeynep Altinor, Fabrizio Lucastro
        Chiara Montefalo, Nikos Platamaris, Omar Selhadji, Ilaria Ventresco, Yannis Drosavel
        Thalia Zervanos, Luca Ferravante, Ebru Karavelli, Matteo Cordisca

        Hollinmoor
        Alfie Thornquist, Maeve Corrigar
        Priya Nandelkar, Duncan Braemuir, Seamus Killorne, Abigail Wexcombe, Tariq Bashmir
        Edie Larkspur, Solomon Akindaro, Niall Dunverry, Gwen Pencarrick, Bertie Hathersall
        Jude Ravensett, Orla Finnavar, Kit Marlowby, Devika Sarangal

        Tarsk Union
        Miroslav Tarkonic, Agnieszka Zborwin
        Radek Holubnik, Oksana Verholets, Stanimir Gorvanov, Jolana Mravik, Béla Szarvadi
        Zoltán Kerekvár, Katarzyna Wierzbol, Yaroslav Dubrenko, Ivana Petrusel, Dragan Milotin
        Levan Gurashvel, Zuzana Hradisek, Andrej Volkarin, Nino Tsikarel

        Okari Bay
        Kenji Hoshigane, Tala Manuvai
        Wiremu Taharoa, Ayumi Torigase, Daichi Kuremoto, Sina Faletavu, Minjun Haesol
        Ren Ishidori, Linh Phuocan, Haruka Minesato, Siaosi Vakatonu, Arif Sentosaran
        Yuto Kazehara, Dewi Larasanti, Mei Lianshu, Keoni Makanalu

        Skarnvik
        Sindre Haukvald, Freyja Steinmar
        Torbjørn Askmyr, Signe Brattholm, Gunnar Ulvestrand, Malik Jabourel, Runa Kvistheim
        Tuva Hestvarg, Eirik Solbrattan, Samir Oulhadri, Liv Myrdahlen, Anders Nordquell
        Leif Stormvik, Amina Dirshave, Sunniva Raskdal, Isak Fjordell

        Costa Lumen
        Caetano Brisal, Rosa Lumedo
        Kofi Asantewar, Marcela Tornavel, Davi Pedrosul, Abdou Diarrame, Heitor Cascarel
        Iara Ventosul, Mamadi Kourouba, Celso Aramira, Fatou Sembary, Vicente Almarosa
        Bia Carvalume, Ousmane Balakou, Zeca Fontelar, Jurema Paxandu
        """;

    /// <summary>
    /// An exception in here surfaces as a TypeInitializationException, and the class then stays
    /// unusable until the process ends. A slip in the text therefore shows at the first access, not
    /// at build time.
    /// </summary>
    static Footballers()
    {
        var clubs = new List<string>(12);
        // 12 clubs with 4 positions each. Both capacities only save regrowth, so a further club
        // needs no change here.
        var groups = new List<Footballer[]>(48);
        // The literal carries the line endings of the source file. With "\r\n" the search for
        // "\n\n" would find nothing, and all the clubs would end up in one block.
        foreach (var block in Books.ReplaceLineEndings("\n").Split("\n\n"))
        {
            var lines = block.Split('\n', StringSplitOptions.RemoveEmptyEntries);
            clubs.Add(lines[0]);
            for (var position = CardPosition.Goalkeeper; position <= CardPosition.Forward; position++)
                groups.Add(Array.ConvertAll(lines[(int)position].Split(", "), name =>
                {
                    // Only the first space divides a name; later ones would stay in the second
                    // name. A name without a space gives -1 and makes the slice throw.
                    var space = name.IndexOf(' ');
                    return new Footballer(name[..space], name[(space + 1)..], position, lines[0]);
                }));
        }
        Clubs = clubs;
        ByClubAndPosition = groups;
        All = [.. groups.SelectMany(players => players)];
    }
}
