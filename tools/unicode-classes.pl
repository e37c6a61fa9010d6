#!/usr/bin/env perl
# Prints src/Engine/Text/CharacterClasses.Table.cs from the Unicode data that comes with perl:
#   tools/unicode-classes.pl > src/Engine/Text/CharacterClasses.Table.cs
use strict;
use warnings;
use Unicode::UCD qw(prop_invmap);

# The order is that of the two enumerations in LineClass.cs and BidiClass.cs.
my @line = qw(AL ID SP ZW WJ GL BA HY NS BB IN CL CP EX IS SY OP QU B2 NU PR PO CM ZWJ RI EB EM J);
my @bidi = qw(L R AL EN AN ES ET CS NSM BN WS ON);
my (%line, %bidi);
$line{$line[$_]} = $_ for 0 .. $#line;
$bidi{$bidi[$_]} = $_ for 0 .. $#bidi;

# Classes that need no rules of their own here: controls never reach the text, and Korean reads better with whole words.
my %same_line = (H2 => 'AL', H3 => 'AL', JL => 'J', JV => 'J', JT => 'J', CJ => 'NS', HL => 'AL', CB => 'AL', SG => 'AL', AI => 'AL',
    Unknown => 'AL', BK => 'SP', CR => 'SP', LF => 'SP', NL => 'SP');
# Direction controls are taken out of every text before it is laid out.
my %same_bidi = (B => 'WS', S => 'WS', map { $_ => 'BN' } qw(LRE RLE LRO RLO PDF LRI RLI FSI PDI));

my ($line_start, $line_map) = prop_invmap('Line_Break');
my ($bidi_start, $bidi_map) = prop_invmap('Bidi_Class');
my ($mark_start, $mark_map) = prop_invmap('General_Category');
my %starts = map { $_ => 1 } @$line_start, @$bidi_start, @$mark_start;

my ($at_line, $at_bidi, $at_mark, $last, @entries) = (0, 0, 0, -1);
for my $start (sort { $a <=> $b } keys %starts) {
    last if $start > 0x10FFFF;
    $at_line++ while $at_line < $#$line_start && $line_start->[$at_line + 1] <= $start;
    $at_bidi++ while $at_bidi < $#$bidi_start && $bidi_start->[$at_bidi + 1] <= $start;
    $at_mark++ while $at_mark < $#$mark_start && $mark_start->[$at_mark + 1] <= $start;
    my $line_class = $line_map->[$at_line];
    $line_class = $mark_map->[$at_mark] =~ /^M[nc]|^Nonspacing|^Spacing/ ? 'CM' : 'AL' if $line_class eq 'SA';
    $line_class = $same_line{$line_class} // $line_class;
    my $bidi_class = $same_bidi{$bidi_map->[$at_bidi]} // $bidi_map->[$at_bidi];
    my $classes = ($line{$line_class} // die "line class $line_class") << 4 | ($bidi{$bidi_class} // die "bidi class $bidi_class");
    next if $classes == $last;
    $last = $classes;
    push @entries, sprintf '0x%X', $start << 11 | $classes;
}

my $version = Unicode::UCD::UnicodeVersion();
print <<"END";
namespace Fieldmark.Engine.Text;

// Made by tools/unicode-classes.pl from Unicode $version; not to be edited.
static partial class CharacterClasses
{
    /// <summary>Where a range of characters with the same classes begins: the character from bit 11 up, the line class from bit 4, the bidi class.</summary>
    static ReadOnlySpan<uint> Ranges =>
    [
END
my $text = '';
for (@entries) {
    if (length($text) + length($_) + 2 > 130) { print "        $text\n"; $text = '' }
    $text .= ($text eq '' ? '' : ' ') . "$_,";
}
print "        $text\n    ];\n}\n";
