@echo off
rem Builds everything and runs the tests. test: the quick ones. test all: also tours and screenshots. test NAME ...: those of some projects.
setlocal
cd /d "%~dp0"
if "%~1"=="" dotnet test --solution Tumblix.slnx -c Release & exit /b
if "%~1"=="all" dotnet test --solution Tumblix.slnx -c Release --explicit on & exit /b
set failed=0
for %%p in (%*) do dotnet test --project tests/%%p -c Release || set failed=1
exit /b %failed%
